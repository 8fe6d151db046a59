import { serially } from "@/data/serially";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import type { SupplementTemplate } from "@/domain/nutrition/records";
import { asArray } from "@/domain/replies";
import { createOnce, type Dedupe } from "../core/dedupe";
import { useOwnRead, useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useWrite, type WriteOptions } from "../core/write";

interface PlanSupplementFields {
  clientId: string;
  supplementId: string;
  dosage?: string | null;
  timing?: string | null;
  notes?: string | null;
}

interface SupplementTemplateFields {
  name: string;
  description?: string | null;
  supplements: unknown[];
}

interface SupplementTemplateChange {
  /** The template as fetched last; null to create a new one. */
  read: SupplementTemplate | null;
  /** Builds the request from the latest version of the template. */
  change: (latest: SupplementTemplate) => SupplementTemplateFields;
}

// Invalidated after a failure, too: the write may have succeeded although its response got lost.
const PLANS = [queryKeys.planSupplementsAll];
const TEMPLATES = [queryKeys.supplementTemplates];

/** A client's supplement plan: the one named, else the signed-in client's own. */
export const usePlanSupplements = (params?: { clientId?: string } | null, options?: ReadOptions) =>
  useOwnRead(queryKeys.planSupplements, plans.supplements, params, { field: "clientId", ...options });

export const useAddPlanSupplement = (options?: WriteOptions<PlanSupplementFields>) =>
  useWrite({ write: (entry: PlanSupplementFields) => plans.addSupplement(entry), settled: PLANS }, options);

/** The server identifies an entry by client and supplement. */
export const useRemovePlanSupplement = (
  options?: WriteOptions<{ clientId: string; supplementId: string; id?: string }>,
) => useWrite({ write: (entry) => plans.removeSupplement(entry), settled: PLANS }, options);

export const useSupplementTemplates = (options?: ReadOptions) =>
  useRead(queryKeys.supplementTemplates, async () => asArray(await plans.supplementTemplates()), options);

const NEW_TEMPLATE: Dedupe<SupplementTemplateFields> = {
  list: () => ({ queryKey: queryKeys.supplementTemplates, read: () => plans.supplementTemplates() }),
  same: ({ name, supplements }: SupplementTemplate, sent) =>
    name === sent.name && asArray(supplements).length === sent.supplements.length,
};

/** Creates or changes a template. The request replaces the whole template, so it is fetched just before. */
export const useSaveSupplementTemplate = (options?: WriteOptions<SupplementTemplateChange>) =>
  useWrite(
    {
      write: ({ read, change }: SupplementTemplateChange, client) => {
        const id = read?.id;
        if (id)
          return serially(`supplement template ${id}`, async () => {
            const stored = asArray(await plans.supplementTemplates()).find((one) => one.id === id);
            return plans.updateSupplementTemplate(id, change(stored ?? read));
          });
        const made = change({});
        return createOnce(client, NEW_TEMPLATE, made, () => plans.createSupplementTemplate(made));
      },
      settled: TEMPLATES,
      awaitsRefetch: true,
    },
    options,
  );

export const useDeleteSupplementTemplate = (options?: WriteOptions<string>) =>
  useWrite(
    { write: (id: string) => plans.deleteSupplementTemplate(id), settled: TEMPLATES, awaitsRefetch: true },
    options,
  );

export const useAssignSupplementTemplate = (
  options?: WriteOptions<{ templateId: string; clientId: string }>,
) =>
  useWrite(
    {
      write: ({ templateId, clientId }) => plans.assignSupplementTemplate(templateId, { clientId }),
      settled: [...PLANS, ...TEMPLATES],
      awaitsRefetch: true,
    },
    options,
  );
