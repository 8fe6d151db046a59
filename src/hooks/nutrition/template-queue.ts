import type { QueryClient } from "@tanstack/react-query";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { isRefusal } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import { logFailure } from "@/data/device/log-failure";
import {
  removeTemplateFromPhone,
  storeTemplateOnPhone,
  templateHash,
  unsentTemplatesOf,
} from "@/data/device/unsent-templates";
import { serially } from "@/data/serially";
import { queryKeys } from "@/data/server/query-keys";
import { isSignedIn } from "@/data/server/session-user";
import { rebased } from "@/domain/nutrition/merge-templates";
import { type NutritionForm, nutritionFormToPayload } from "@/domain/nutrition/plan-form";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { translateOutsideReact } from "@/i18n/locale";
import { onAppEvent } from "@/platform/events";
import { notice } from "@/platform/notice";
import { changesOn } from "@/sync/cache/optimistic-updates";
import {
  draftOf,
  dropFailedDrafts,
  isDeletedElsewhere,
  openTemplate,
  type TemplateDraft,
  templateForm,
  updateDraft,
} from "./template-drafts";
import { mergeFromServer, mergeIntoDraft, sendToServer } from "./template-sync";

// How an edit of a meal template reaches the server:
// 1. `editTemplate` changes the draft in memory.
// 2. `queueSave` stores the draft on the phone, and queues a save.
// 3. In its turn, `runSave` calls `sendDraft`, which merges what another device has changed, and sends the whole
//    template. Then the phone's copy is removed. After a failure it stays, for a retry.

/** Changes the draft and saves it. Throws if the draft is gone, since its editor has closed and all is saved. */
export function editTemplate(
  client: QueryClient,
  id: string,
  change: (form: NutritionForm) => NutritionForm,
): void {
  if (!draftOf(id)) throw new Error();
  updateDraft(id, (draft) => ({ form: change(withOtherTab(id, draft)) }));
  void queueSave(client, id);
}

/**
 * The form of a draft, with what another browser tab has stored for the same template: the next change of this draft
 * replaces it there.
 */
function withOtherTab(id: string, { owner, base, form }: TemplateDraft): NutritionForm {
  const unsent = form === base ? unsentTemplatesOf(owner)[id] : undefined;
  if (!unsent?.base) return form;
  const theirs = rebased({ base: unsent.base, form: unsent.form }, base);
  return rebased({ base, form }, theirs.form).form;
}

/** Queues a save of the draft as it will be by then. Never rejects: the error is stored in the draft. */
export function queueSave(client: QueryClient, id: string): Promise<void> {
  updateDraft(id, ({ saves }) => ({ saves: saves + 1, error: null }));
  storeDraftOnPhone(id);
  return changesOn(client).batchRefetches(() => inTemplateQueue(() => runSave(client, id)));
}

function storeDraftOnPhone(id: string): void {
  const draft = draftOf(id);
  if (draft) storeTemplateOnPhone(draft.owner, id, draft);
}

/** A mutex for all templates: a fetch during a save, also of another template, doesn't update the cached lists. */
export const inTemplateQueue = <Result>(job: () => Promise<Result>): Promise<Result> =>
  serially("templates", job);

async function runSave(client: QueryClient, id: string): Promise<void> {
  const owner = draftOf(id)?.owner;
  if (!owner) return;
  const failure = await sendDraft(client, id).then(
    () => null,
    (error: Error) => error,
  );
  const isLast = draftOf(id)?.saves === 1;
  // Refused changes stay stored, so that the coach can still correct them after a restart.
  if (isLast && (!failure || isDeletedElsewhere(failure))) removeTemplateFromPhone(owner, id);
  // The saves queued behind this one include its changes, so only the last error counts.
  updateDraft(id, ({ saves }) => ({ saves: saves - 1, error: saves === 1 ? failure : null }));
  if (!failure || draftOf(id)?.error !== failure) return;
  if (!isSignedIn(owner)) return dropFailedDrafts();
  logFailure("[meal-templates] saving failed:", failure);
  notice.error(failureText(failure, translateOutsideReact("coach.nutrition.saveError")));
  // Only the coach can correct it.
  if (isRefusal(failure)) return;
  const stop = onAppEvent("online", () => {
    stop();
    if (draftOf(id)?.error === failure) void queueSave(client, id);
  });
}

async function sendDraft(client: QueryClient, id: string): Promise<void> {
  // A save before this one may have sent everything.
  if (draftOf(id)?.form === draftOf(id)?.base) return;
  await mergeFromServer(client, id);
  const draft = draftOf(id);
  if (!draft) return;
  const { form, owner } = draft;
  updateDraft(id, ({ known }) => ({ known: [...known, templateHash(nutritionFormToPayload(form))] }));
  storeDraftOnPhone(id);
  await sendToServer(client, id, owner, form);
}

/** Whether a draft has changes that no queued save contains. */
const needsSave = ({ saves, form, base }: TemplateDraft): boolean => saves === 0 && form !== base;

/** Resolves once the server has everything in the draft, and rejects if that fails. */
export async function flushTemplate(client: QueryClient, id: string): Promise<void> {
  const draft = draftOf(id);
  if (draft && needsSave(draft)) void queueSave(client, id);
  await inTemplateQueue(async () => undefined);
  const error = draftOf(id)?.error;
  if (error) throw error;
}

/**
 * Resumes saves that an earlier run of the app has left on the phone, and those that failed while the templates
 * couldn't be fetched either. `templates` have just been fetched. Changes that the server refuses here are lost with
 * this run, unless the coach edits them.
 */
export function resumeSaves(client: QueryClient, templates: readonly NutritionPlan[]): void {
  const owner = getLocalDataOwner();
  if (!owner) return;
  const lists = client.getQueryCache().findAll({ queryKey: queryKeys.planTemplatesAll });
  const hadFailed = lists.some(({ state }) => state.status === "error");
  // A draft without changes leaves the stored ones to the browser tab that they come from.
  const mayRetry = (draft: TemplateDraft) =>
    needsSave(draft) && (!draft.error || (hadFailed && !isRefusal(draft.error)));
  for (const [id, { form }] of Object.entries(unsentTemplatesOf(owner))) {
    const draft = draftOf(id);
    if (draft && !mayRetry(draft)) continue;
    const fetched = templates.find((template) => template.id === id);
    const close = openTemplate(id, owner, (fetched && templateForm(fetched)) ?? form);
    if (!draft) mergeIntoDraft(client, id, fetched);
    void queueSave(client, id).then(() => {
      // Otherwise the error would show at every start.
      if (!draft?.error && isRefusal(draftOf(id)?.error)) removeTemplateFromPhone(owner, id);
    });
    close();
  }
}

/** Merges the server's newest version into a draft, after its queued saves. Never rejects. */
export const queueMerge = (client: QueryClient, id: string): Promise<void> =>
  inTemplateQueue(() => mergeFromServer(client, id)).catch(() => undefined);

/** The same after a refetch, for when another device may have changed the template. Saves wait for it. */
export function queueRefetch(client: QueryClient, id: string): Promise<void> {
  void client.invalidateQueries({ queryKey: queryKeys.planTemplatesAll, refetchType: "none" });
  return queueMerge(client, id);
}
