import type { QueryClient } from "@tanstack/react-query";
import { saveNutritionPlans } from "@/data/device/offline-plans";
import { templateHash } from "@/data/device/unsent-templates";
import { diet } from "@/data/server/endpoints/diet";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import type { NutritionPlan, PlanMeal } from "@/domain/nutrition/records";
import { asArray, localizedName, type Reply } from "@/domain/replies";
import { inList } from "@/sync/cache/in-reply";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { REFRESH } from "@/sync/cache/refresh";
import { createOnce, type Dedupe } from "../core/dedupe";
import { useOwnRead, useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useWrite, type WriteOptions } from "../core/write";
import { flushTemplate } from "./template-queue";
import { cachedTemplate } from "./template-sync";

const PLANS_AND_ROSTER = [...REFRESH.plans, queryKeys.coachClientsOverview];

/** The plans that a client follows: the client named, else the signed-in one. */
export const useActivePlans = (params?: { clientId?: string } | null, options?: ReadOptions) =>
  useOwnRead(queryKeys.plansActive, plans.active, params, {
    field: "clientId",
    ...options,
  });

// Ready for use: no screen needs it yet.
export const useMealAlternatives = (planMealId?: string | null, options?: ReadOptions) =>
  useRead(queryKeys.mealAlternatives(planMealId), () => plans.mealAlternatives(planMealId ?? ""), {
    staleTime: 60_000,
    needs: [planMealId],
    ...options,
  });

/** Where to look for a new record in a client's plans after a lost response. */
export const plansOf = (
  clientId: string,
  kind: "plan" | "copy" | "meal" | "food",
  records: (all: NutritionPlan[]) => readonly { id?: string }[] = (all) => all,
) => ({
  queryKey: queryKeys.plansActive({ clientId }),
  kind,
  read: () => plans.active({ clientId }),
  records: (reply: Reply<NutritionPlan[]>) => records(asArray(reply)),
});

interface NewPlan {
  clientId: string;
  name: string;
  meals: readonly object[];
}

export const useCreatePlan = (options?: WriteOptions<NewPlan>) =>
  useWrite(
    {
      write: (plan: NewPlan) => plans.createActive(plan),
      dedupe: {
        list: ({ clientId }) => plansOf(clientId, "plan"),
        same: ({ name, meals }: NutritionPlan, sent) =>
          localizedName(name) === sent.name && asArray(meals).length === sent.meals.length,
      },
      refresh: PLANS_AND_ROSTER,
      awaitsRefetch: true,
    },
    options,
  );

/** Removes a deleted plan from the query cache and from the offline copy. */
async function forgetPlan(client: QueryClient, id: string): Promise<void> {
  changesOn(client).write((cache) =>
    cache.update(
      queryKeys.plansActiveAll,
      inList((all: NutritionPlan[]) => all.filter((plan) => plan.id !== id)),
    ),
  );
  const cached = client.getQueriesData<NutritionPlan[]>({ queryKey: queryKeys.plansActiveAll });
  await saveNutritionPlans(asArray(cached.at(-1)?.[1])).catch(() => undefined);
}

export const useDeleteActivePlan = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: (id: string) => plans.deleteActive(id),
      done: (client, _answer, id) => forgetPlan(client, id),
      settled: [...PLANS_AND_ROSTER, queryKeys.dashboard, queryKeys.dailyLogsAll],
    },
    options,
  );

interface PlanCopy {
  sourceTemplateId: string;
  targetClientId: string;
  planName?: string;
}

export const useClonePlan = (options?: WriteOptions<PlanCopy>) =>
  useWrite(
    {
      // Unsent changes of the template go first: the client gets what the coach sees.
      write: async (copy: PlanCopy, client) => {
        await flushTemplate(client, copy.sourceTemplateId);
        const template = cachedTemplate(client, copy.sourceTemplateId);
        // A template that was corrected since a lost try is another one: it is sent, and supersedes the copy that has
        // arrived.
        const input = { ...copy, mark: template && templateHash(template) };
        const dedupe: Dedupe<typeof input> = {
          list: () => plansOf(copy.targetClientId, "copy"),
          same: ({ name }: NutritionPlan, { planName, mark }) =>
            mark === input.mark && (!planName || localizedName(name) === planName),
          needsProof: true,
        };
        return createOnce(client, dedupe, input, () => plans.clone(copy));
      },
      // The templates don't change, and may contain hundreds of weeks.
      settled: [queryKeys.plansActiveAll, queryKeys.coachClientsOverview],
      awaitsRefetch: true,
    },
    options,
  );

export const useCopyPlanDay = (
  options?: WriteOptions<{ planId: string; sourceDayType: string; targetDayType: string }>,
) =>
  useWrite(
    { write: (copy) => plans.dayCopy(copy), settled: REFRESH.plans, awaitsRefetch: true, copies: true },
    options,
  );

interface NewPlanMeal {
  /** Whose plan it is. */
  clientId: string;
  planId: string;
  name: string;
  /** One meal is created on each of these days. */
  dayTypes: readonly string[];
  mealTiming: string;
}

export const mealsIn = (planId: string) => (all: NutritionPlan[]) =>
  all.flatMap((plan) => (plan.id === planId ? asArray(plan.meals) : []));

export const useCreatePlanMeal = (options?: WriteOptions<NewPlanMeal>) =>
  useWrite(
    {
      write: ({ clientId: _, ...meal }: NewPlanMeal) => plans.createMeal(meal),
      dedupe: {
        list: ({ clientId, planId }) => plansOf(clientId, "meal", mealsIn(planId)),
        same: ({ name, dayType }: PlanMeal, sent) =>
          name === sent.name && sent.dayTypes.includes(dayType ?? "everyday"),
      },
      refresh: REFRESH.plans,
      awaitsRefetch: true,
    },
    options,
  );

async function inTurn(ids: readonly string[], send: (id: string) => Promise<unknown>): Promise<void> {
  for (const id of ids) await send(id);
}

/** Renames meals. After a failure the same call completes the rest. */
export const useRenamePlanMeals = (options?: WriteOptions<{ ids: readonly string[]; name: string }, void>) =>
  useWrite(
    {
      write: ({ ids, name }: { ids: readonly string[]; name: string }) =>
        inTurn(ids, (id) => plans.renameMeal(id, { name })),
      settled: REFRESH.plans,
      awaitsRefetch: true,
    },
    options,
  );

/** Deletes meals. After a failure the same call completes the rest. */
export const useDeletePlanMeals = (options?: WriteOptions<readonly string[], void>) =>
  useWrite(
    {
      write: (ids: readonly string[]) => inTurn(ids, (id) => plans.deleteMeal(id)),
      settled: REFRESH.plans,
      awaitsRefetch: true,
    },
    options,
  );

// Ready for use: no screen needs it yet.
export const useRenamePlanMeal = (options?: WriteOptions<{ id: string; name: string }>) =>
  useWrite({ write: ({ id, name }) => plans.renameMeal(id, { name }), settled: REFRESH.plans }, options);

// Ready for use: no screen needs it yet.
export const useDeletePlanMeal = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => plans.deleteMeal(id), settled: REFRESH.plans }, options);

// Ready for use: no screen needs it yet.
export const usePlanMealAction = (options?: WriteOptions<object>) =>
  useWrite({ write: (action: object) => plans.mealAction(action), refresh: REFRESH.plans }, options);

// Ready for use: no screen needs it yet.
export const useGenerateDietPlan = (options?: WriteOptions<object>) =>
  useWrite(
    {
      write: (wishes: object) => diet.generatePlan(wishes),
      refresh: [...REFRESH.plans, queryKeys.nutritionProfile, queryKeys.dailyLogsAll],
    },
    options,
  );

// Ready for use: no screen needs it yet.
export const usePreviewDietPlan = (options?: WriteOptions<object>) =>
  useWrite({ write: (wishes: object) => diet.previewPlan(wishes) }, options);
