import type { Query, QueryClient } from "@tanstack/react-query";
import { templateHash } from "@/data/device/unsent-templates";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { rebased } from "@/domain/nutrition/merge-templates";
import { type NutritionForm, nutritionFormToPayload } from "@/domain/nutrition/plan-form";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { inList } from "@/sync/cache/in-reply";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { draftOf, templateForm, updateDraft } from "./template-drafts";

// What passes between a template's draft and the server. Another device may change the template, too: so a draft knows
// the server's version that it builds on, and a newer one is merged into it before it is sent.

/** A template from the cached lists. */
export const cachedTemplate = (client: QueryClient, id: string): NutritionPlan | undefined =>
  client
    .getQueriesData<Reply<NutritionPlan[]>>({ queryKey: queryKeys.planTemplatesAll })
    .flatMap(([, lists]) => asArray(lists))
    .find((template) => template.id === id);

/** After this time, another device may have changed a template. Shorter would download all of them with each edit. */
const FRESH_MS = 30_000;

/**
 * Merges the server's newest version into a draft. Rejects if the cached one may be stale and can't be refetched. Only
 * within `inTemplateQueue`.
 */
export async function mergeFromServer(client: QueryClient, id: string): Promise<void> {
  const hasFailed = Boolean(draftOf(id)?.known.length);
  const mayBeStale = (query: Query) =>
    hasFailed ||
    changesOn(client).isDue(query) ||
    query.isStaleByTime(FRESH_MS) ||
    query.state.fetchStatus === "fetching";
  const isStale = (query: Query) => Boolean(query.options.queryFn) && mayBeStale(query);
  const lists = client.getQueryCache().findAll({ queryKey: queryKeys.planTemplatesAll, predicate: isStale });
  // `refetchQueries` would leave out a list that only a closed dialog observes.
  const refetch = (list: Query) => list.fetch(undefined, { cancelRefetch: false });
  await Promise.all(lists.map(refetch));
  // A fetch that was in flight may have begun during another template's save.
  await Promise.all(lists.filter((list) => changesOn(client).isDue(list)).map(refetch));
  const cached = cachedTemplate(client, id);
  if (cached !== draftOf(id)?.cached) mergeIntoDraft(client, id, cached);
}

/** Merges a fetched version into a draft. */
export function mergeIntoDraft(client: QueryClient, id: string, fetched: NutritionPlan | undefined): void {
  const theirs = fetched && templateForm(fetched);
  if (!theirs) return;
  updateDraft(id, (draft) => {
    const { base, form } = rebased(draft, theirs);
    // Otherwise, a food deleted since a save without a response would be taken for one from another device.
    const hasArrived = draft.known.includes(templateHash(fetched));
    return { base, form: hasArrived ? draft.form : form, known: [], cached: cachedTemplate(client, id) };
  });
}

/** Sends the whole template, and updates it in the cached lists without a refetch. Only within `inTemplateQueue`. */
export async function sendToServer(
  client: QueryClient,
  id: string,
  owner: string,
  form: NutritionForm,
): Promise<void> {
  const same = (lists: unknown) => lists;
  // The optimistic update is empty. It keeps a fetch that began before the save from bringing the former template back.
  await changesOn(client).during(
    (cache) => cache.update(queryKeys.planTemplatesAll, same),
    () => plans.updateTemplate(id, nutritionFormToPayload(form), { owner }),
    (cache, answer) => {
      const saved = unwrap(answer);
      if (!saved?.id) return;
      const merged = (all: { id?: string }[]) =>
        all.map((one) => (one.id === saved.id ? { ...one, ...saved } : one));
      cache.update(queryKeys.planTemplatesAll, inList(merged));
    },
  );
  updateDraft(id, () => ({ base: form, known: [], cached: cachedTemplate(client, id) }));
}
