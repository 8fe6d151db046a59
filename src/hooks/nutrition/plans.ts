import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { saveNutritionPlans } from "@/data/device/offline-plans";
import { markOf, unsentTemplatesOf } from "@/data/device/unsent-templates";
import { diet } from "@/data/server/endpoints/diet";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import type { NutritionPlanPayload } from "@/domain/nutrition/plan-form";
import type { NutritionPlan, PlanMeal } from "@/domain/nutrition/records";
import { asArray, localizedName, type Reply } from "@/domain/replies";
import { changesOn } from "../core/changes";
import { inList } from "../core/in-reply";
import { makeOnce, type Recognise } from "../core/lost-answers";
import { useOwnRead, useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { REFRESH } from "../core/refresh";
import { useWrite, type WriteOptions } from "../core/write";
import { resumeTemplates, storedTemplate, storeTemplate, templateDrafts } from "./template-drafts";

const TEMPLATES = [queryKeys.planTemplatesAll];
const PLANS_AND_ROSTER = [...REFRESH.plans, queryKeys.coachClientsOverview];

/** The plans that a client follows: the client named, else the signed-in one. */
export const useActivePlans = (params?: { clientId?: string } | null, options?: ReadOptions) =>
  useOwnRead(queryKeys.plansActive, plans.active, params, {
    field: "clientId",
    ...options,
  });

/** The coach's meal templates, as the library and every choice of one read them. */
export const TEMPLATE_LIBRARY = { category: "nutrition", limit: 200 } as const;

export function usePlanTemplates(params?: object, options?: ReadOptions) {
  const client = useQueryClient();
  const read = async () => {
    const templates = await plans.templates(params);
    resumeTemplates(client, asArray(templates));
    return templates;
  };
  return useRead(queryKeys.planTemplates(params), read, options);
}

/** Settles when the server has all that an account has changed in templates on this phone, or doesn't get it now. */
export async function storeTemplates(client: QueryClient, owner: string): Promise<void> {
  const ids = Object.keys(unsentTemplatesOf(owner));
  // What an earlier run of the app has left goes out once the templates are read.
  if (ids.some((id) => !templateDrafts.get().has(id)))
    resumeTemplates(client, asArray(await plans.templates(TEMPLATE_LIBRARY)));
  await Promise.allSettled(ids.map((id) => storeTemplate(client, id)));
}

// Nothing uses this yet.
export const useMealAlternatives = (planMealId?: string | null, options?: ReadOptions) =>
  useRead(queryKeys.mealAlternatives(planMealId), () => plans.mealAlternatives(planMealId ?? ""), {
    staleTime: 60_000,
    needs: [planMealId],
    ...options,
  });

/** Where something new in a client's plans is looked for when its answer got lost. */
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
      recognise: {
        list: ({ clientId }) => plansOf(clientId, "plan"),
        same: ({ name, meals }: NutritionPlan, sent) =>
          localizedName(name) === sent.name && asArray(meals).length === sent.meals.length,
      },
      refresh: PLANS_AND_ROSTER,
      waits: true,
    },
    options,
  );

/** Takes a deleted plan out of what shows and out of the copy for days without a connection. */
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
      // The client gets what the coach sees, not what the server had before.
      write: async (copy: PlanCopy, client) => {
        await storeTemplate(client, copy.sourceTemplateId);
        const template = storedTemplate(client, copy.sourceTemplateId);
        // Corrected since, a template is another one: it goes out, and takes over from the copy that has arrived.
        const input = { ...copy, mark: template && markOf(template) };
        const recognise: Recognise<typeof input> = {
          list: () => plansOf(copy.targetClientId, "copy"),
          same: ({ name }: NutritionPlan, { planName, mark }) =>
            mark === input.mark && (!planName || localizedName(name) === planName),
          needsProof: true,
        };
        return makeOnce(client, recognise, input, () => plans.clone(copy));
      },
      // The templates stay as they are, and there may be hundreds of weeks of them.
      settled: [queryKeys.plansActiveAll, queryKeys.coachClientsOverview],
      waits: true,
    },
    options,
  );

export const useCopyPlanDay = (
  options?: WriteOptions<{ planId: string; sourceDayType: string; targetDayType: string }>,
) =>
  useWrite(
    { write: (copy) => plans.dayCopy(copy), settled: REFRESH.plans, waits: true, copies: true },
    options,
  );

interface NewPlanMeal {
  /** Whose plan it is. */
  clientId: string;
  planId: string;
  name: string;
  /** It gets one meal on each of them. */
  dayTypes: readonly string[];
  mealTiming: string;
}

export const mealsIn = (planId: string) => (all: NutritionPlan[]) =>
  all.flatMap((plan) => (plan.id === planId ? asArray(plan.meals) : []));

export const useCreatePlanMeal = (options?: WriteOptions<NewPlanMeal>) =>
  useWrite(
    {
      write: ({ clientId: _, ...meal }: NewPlanMeal) => plans.createMeal(meal),
      recognise: {
        list: ({ clientId, planId }) => plansOf(clientId, "meal", mealsIn(planId)),
        same: ({ name, dayType }: PlanMeal, sent) =>
          name === sent.name && sent.dayTypes.includes(dayType ?? "everyday"),
      },
      refresh: REFRESH.plans,
      waits: true,
    },
    options,
  );

async function inTurn(ids: readonly string[], send: (id: string) => Promise<unknown>): Promise<void> {
  for (const id of ids) await send(id);
}

/** Gives meals one name. After a failure the same call completes what was begun. */
export const useRenamePlanMeals = (options?: WriteOptions<{ ids: readonly string[]; name: string }, void>) =>
  useWrite(
    {
      write: ({ ids, name }: { ids: readonly string[]; name: string }) =>
        inTurn(ids, (id) => plans.renameMeal(id, { name })),
      settled: REFRESH.plans,
      waits: true,
    },
    options,
  );

/** Deletes meals. After a failure the same call completes what was begun. */
export const useDeletePlanMeals = (options?: WriteOptions<readonly string[], void>) =>
  useWrite(
    {
      write: (ids: readonly string[]) => inTurn(ids, (id) => plans.deleteMeal(id)),
      settled: REFRESH.plans,
      waits: true,
    },
    options,
  );

// Nothing uses this yet.
export const useRenamePlanMeal = (options?: WriteOptions<{ id: string; name: string }>) =>
  useWrite({ write: ({ id, name }) => plans.renameMeal(id, { name }), settled: REFRESH.plans }, options);

// Nothing uses this yet.
export const useDeletePlanMeal = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => plans.deleteMeal(id), settled: REFRESH.plans }, options);

// Nothing uses this yet.
export const usePlanMealAction = (options?: WriteOptions<object>) =>
  useWrite({ write: (action: object) => plans.mealAction(action), refresh: REFRESH.plans }, options);

// An existing template is changed through its draft (`template-drafts.ts`).
export const useCreatePlanTemplate = (options?: WriteOptions<NutritionPlanPayload>) =>
  useWrite(
    {
      write: (template: NutritionPlanPayload) => plans.createTemplate(template),
      recognise: {
        list: () => ({
          queryKey: queryKeys.planTemplates(TEMPLATE_LIBRARY),
          read: () => plans.templates(TEMPLATE_LIBRARY),
        }),
        same: ({ name, meals }: NutritionPlan, sent) =>
          localizedName(name) === sent.name && asArray(meals).length === sent.meals.length,
      },
      refresh: TEMPLATES,
      waits: true,
    },
    options,
  );

// Nothing uses this yet.
export const useGenerateDietPlan = (options?: WriteOptions<object>) =>
  useWrite(
    {
      write: (wishes: object) => diet.generatePlan(wishes),
      refresh: [...REFRESH.plans, queryKeys.nutritionProfile, queryKeys.dailyLogsAll],
    },
    options,
  );

// Nothing uses this yet.
export const usePreviewDietPlan = (options?: WriteOptions<object>) =>
  useWrite({ write: (wishes: object) => diet.previewPlan(wishes) }, options);
