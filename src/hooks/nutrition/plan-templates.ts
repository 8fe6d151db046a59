import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { removeTemplateFromPhone, unsentTemplatesOf } from "@/data/device/unsent-templates";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { rebased } from "@/domain/nutrition/merge-templates";
import type { NutritionForm, NutritionPlanPayload } from "@/domain/nutrition/plan-form";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { asArray, localizedName } from "@/domain/replies";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useWrite, type WriteOptions } from "../core/write";
import { draftOf, dropDraft, openTemplate, templateDrafts, updateDraft } from "./template-drafts";
import { flushTemplate, inTemplateQueue, queueRefetch, resumeSaves } from "./template-queue";
import { mergeFromServer, sendToServer } from "./template-sync";

const TEMPLATES = [queryKeys.planTemplatesAll];

/** The parameters for the coach's meal templates, the same in the library and wherever one is chosen. */
export const TEMPLATE_LIBRARY = { category: "nutrition", limit: 200 } as const;

export function usePlanTemplates(params?: object, options?: ReadOptions) {
  const client = useQueryClient();
  const read = async () => {
    const templates = await plans.templates(params);
    resumeSaves(client, asArray(templates));
    return templates;
  };
  return useRead(queryKeys.planTemplates(params), read, options);
}

/** Sends an account's unsent changes of templates. Settles when all are on the server, or have failed for now. */
export async function flushTemplates(client: QueryClient, owner: string): Promise<void> {
  const ids = Object.keys(unsentTemplatesOf(owner));
  // Changes left by an earlier run of the app are resumed once the templates have been fetched.
  if (ids.some((id) => !templateDrafts.get().has(id)))
    resumeSaves(client, asArray(await plans.templates(TEMPLATE_LIBRARY)));
  await Promise.allSettled(ids.map((id) => flushTemplate(client, id)));
}

export const useCreatePlanTemplate = (options?: WriteOptions<NutritionPlanPayload>) =>
  useWrite(
    {
      write: (template: NutritionPlanPayload) => plans.createTemplate(template),
      dedupe: {
        list: () => ({
          queryKey: queryKeys.planTemplates(TEMPLATE_LIBRARY),
          read: () => plans.templates(TEMPLATE_LIBRARY),
        }),
        same: ({ name, meals }: NutritionPlan, sent) =>
          localizedName(name) === sent.name && asArray(meals).length === sent.meals.length,
      },
      refresh: TEMPLATES,
      awaitsRefetch: true,
    },
    options,
  );

interface TemplateChange {
  id: string;
  owner: string;
  /** The template as it was read, in case there is no draft. */
  read: NutritionForm;
  change: (form: NutritionForm) => NutritionForm;
}

/** Not optimistic, for forms that wait for the response. The editor uses `editTemplate` (`template-queue.ts`). */
export const useChangeTemplateOnServer = (options?: WriteOptions<TemplateChange, void>) =>
  useWrite(
    {
      write: async ({ id, owner, read, change }: TemplateChange, client) => {
        // Keeps the draft open until this has had its turn, since queued saves depend on it.
        const close = openTemplate(id, owner, read);
        try {
          await inTemplateQueue(async () => {
            await mergeFromServer(client, id);
            const base = draftOf(id)?.form ?? read;
            const changed = change(base);
            await sendToServer(client, id, owner, changed);
            // An editor may have changed the draft meanwhile.
            updateDraft(id, ({ form }) => ({ ...rebased({ base, form }, changed), error: null }));
            if (!draftOf(id)?.saves) removeTemplateFromPhone(owner, id);
          });
        } finally {
          close();
        }
      },
    },
    options,
  );

// Ready for use: no screen needs it yet.
/** Replaces a template after its queued saves. An open editor continues with the new one. */
export const useUpdatePlanTemplate = (options?: WriteOptions<NutritionPlanPayload & { id: string }>) =>
  useWrite(
    {
      write: async ({ id, ...template }, client) => {
        await flushTemplate(client, id);
        const answer = await inTemplateQueue(() => plans.updateTemplate(id, template));
        await queueRefetch(client, id);
        return answer;
      },
    },
    options,
  );

/** Deletes a template after its queued saves. */
export const useDeletePlanTemplate = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: (id: string) =>
        inTemplateQueue(async () => {
          const owner = getLocalDataOwner();
          const answer = await plans.deleteTemplate(id);
          dropDraft(id);
          if (owner) removeTemplateFromPhone(owner, id);
          return answer;
        }),
      settled: TEMPLATES,
      awaitsRefetch: true,
    },
    options,
  );
