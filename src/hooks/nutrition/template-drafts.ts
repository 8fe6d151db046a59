import type { Query, QueryClient } from "@tanstack/react-query";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { failureStatus, isRefusal } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import {
  forgetUnsentTemplate,
  keepUnsentTemplate,
  templateHash,
  unsentTemplatesOf,
} from "@/data/device/unsent-templates";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { isSignedIn } from "@/data/server/session-user";
import { resolveMealSlotKey } from "@/domain/nutrition/meal-slots";
import { rebased, type Versions } from "@/domain/nutrition/merge-templates";
import {
  defaultMealName,
  type MealRow,
  type NutritionForm,
  type NutritionPlanPayload,
  nutritionFormToPayload,
  templateToNutritionForm,
} from "@/domain/nutrition/plan-form";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import { currentLocale, translateOutsideReact } from "@/i18n/locale";
import { onAppEvent } from "@/platform/events";
import { notice } from "@/platform/notice";
import { blockRestart } from "@/platform/restart-block";
import { serially } from "@/platform/serially";
import { createValueStore } from "@/platform/value-store";
import { inList } from "@/sync/cache/in-reply";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { useWrite, type WriteOptions } from "../core/write";

// A template is stored as a whole. So all screens share one draft of it, whose saves are sent one after another. The
// draft exists until no editor is open and everything is saved, so that a reopened editor continues from it.
//
// Another device may change the template, too. So a draft knows the server's version that it builds on, and merges a
// newer one before it is saved.

export interface TemplateDraft extends Versions {
  /** Hashes of forms that were sent without a response: the server may hold one of them. */
  known: readonly number[];
  /** The template in the cached lists, as last merged into `form`. */
  cached?: NutritionPlan;
  /** The template's owner. It is saved for no other account. */
  owner: string;
  /** Saves that are queued or in flight. */
  saves: number;
  /** The error of the last save. */
  error: Error | null;
  /** Open editors. */
  editors: number;
}

type Change = (form: NutritionForm) => NutritionForm;

/** All drafts by template id. */
export const templateDrafts = createValueStore<ReadonlyMap<string, TemplateDraft>>(new Map());

const draftOf = (id: string): TemplateDraft | undefined => templateDrafts.get().get(id);

/** Deleted on another device: there is nothing left to save. */
const isDeleted = (error: Error): boolean => failureStatus(error) === 404;

const isUnsaved = ({ saves, error }: TemplateDraft): boolean =>
  saves > 0 || (error !== null && !isDeleted(error));

/** Whether it has changes that no queued save contains. */
const needsSave = ({ saves, form, base }: TemplateDraft): boolean => saves === 0 && form !== base;

let release: (() => void) | undefined;

function put(id: string, draft: TemplateDraft | undefined): void {
  const next = new Map(templateDrafts.get());
  if (draft && (draft.editors > 0 || isUnsaved(draft))) next.set(id, draft);
  else next.delete(id);
  templateDrafts.set(next);
  const isAnyUnsaved = [...next.values()].some(isUnsaved);
  if (isAnyUnsaved) release ??= blockRestart();
  else {
    release?.();
    release = undefined;
  }
}

function update(id: string, fields: (draft: TemplateDraft) => Partial<TemplateDraft>): void {
  const draft = draftOf(id);
  if (draft) put(id, { ...draft, ...fields(draft) });
}

/** A template as its editor needs it. A meal without a name would not be saved, so it gets that of its slot. */
export function templateForm(template: NutritionPlan): NutritionForm | null {
  const form = templateToNutritionForm(template, currentLocale());
  const named = (meal: MealRow): MealRow =>
    meal.name.trim()
      ? meal
      : { ...meal, name: defaultMealName(resolveMealSlotKey(meal), translateOutsideReact) };
  return form && { ...form, meals: form.meals.map(named) };
}

/** A mutex for all templates: a fetch during a save, also of another template, doesn't update the cached lists. */
const inTurn = <Result>(job: () => Promise<Result>): Promise<Result> => serially("templates", job);

/** A template from the cached lists. */
export const storedTemplate = (client: QueryClient, id: string): NutritionPlan | undefined =>
  client
    .getQueriesData<Reply<NutritionPlan[]>>({ queryKey: queryKeys.planTemplatesAll })
    .flatMap(([, lists]) => asArray(lists))
    .find((template) => template.id === id);

/** Merges a version of the server into a draft. */
function follow(client: QueryClient, id: string, read: NutritionPlan | undefined): void {
  const theirs = read && templateForm(read);
  if (!theirs) return;
  update(id, (draft) => {
    const { base, form } = rebased(draft, theirs);
    // Otherwise, a food deleted since a save without a response would be taken for one from another device.
    const hasArrived = draft.known.includes(templateHash(read));
    return { base, form: hasArrived ? draft.form : form, known: [], cached: storedTemplate(client, id) };
  });
}

/** After this time, another device may have changed a template. Shorter would download all of them with each edit. */
const FRESH_MS = 30_000;

/** Merges the newest version into a draft. Rejects if the cached one may be stale and can't be refetched. */
async function catchUp(client: QueryClient, id: string): Promise<void> {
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
  const cached = storedTemplate(client, id);
  if (cached !== draftOf(id)?.cached) follow(client, id, cached);
}

/** Sends the whole template, and updates it in the cached lists without a refetch. */
async function store(client: QueryClient, id: string, owner: string, form: NutritionForm): Promise<void> {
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
  update(id, () => ({ base: form, known: [], cached: storedTemplate(client, id) }));
}

/** Keeps a draft's changes on the device until the server has them. */
function keep(id: string): void {
  const draft = draftOf(id);
  if (draft) keepUnsentTemplate(draft.owner, id, draft);
}

async function sendDraft(client: QueryClient, id: string): Promise<void> {
  // A save before this one may have sent everything.
  if (draftOf(id)?.form === draftOf(id)?.base) return;
  await catchUp(client, id);
  const draft = draftOf(id);
  if (!draft) return;
  const { form, owner } = draft;
  update(id, ({ known }) => ({ known: [...known, templateHash(nutritionFormToPayload(form))] }));
  keep(id);
  await store(client, id, owner, form);
}

function tell(owner: string, error: Error): void {
  if (isSignedIn(owner)) notice.error(failureText(error, translateOutsideReact("coach.nutrition.saveError")));
}

/**
 * Drops the drafts whose save has failed. `resumeTemplates` continues with what the phone has stored of them after the
 * next sign-in.
 */
export function dropFailedTemplates(): void {
  for (const [id, { saves, error }] of templateDrafts.get()) if (saves === 0 && error) put(id, undefined);
}

/** Queues a save of the draft as it will be by then. Never rejects: the error is stored in the draft. */
function save(client: QueryClient, id: string): Promise<void> {
  update(id, ({ saves }) => ({ saves: saves + 1, error: null }));
  keep(id);
  const job = async () => {
    const owner = draftOf(id)?.owner;
    if (!owner) return;
    const failure = await sendDraft(client, id).then(
      () => null,
      (error: Error) => error,
    );
    const isLast = draftOf(id)?.saves === 1;
    // Refused changes stay stored, so that the coach can still correct them after a restart.
    if (isLast && (!failure || isDeleted(failure))) forgetUnsentTemplate(owner, id);
    // The saves queued behind this one include its changes, so only the last error counts.
    update(id, ({ saves }) => ({ saves: saves - 1, error: saves === 1 ? failure : null }));
    if (!failure || draftOf(id)?.error !== failure) return;
    if (!isSignedIn(owner)) return dropFailedTemplates();
    tell(owner, failure);
    // Only the coach can correct it.
    if (isRefusal(failure)) return;
    const stop = onAppEvent("online", () => {
      stop();
      if (draftOf(id)?.error === failure) void save(client, id);
    });
  };
  return changesOn(client).batchRefetches(() => inTurn(job));
}

/**
 * The form of a draft, with what another browser tab has stored for the same template: the next change of this draft
 * replaces it there.
 */
function formWithStored(id: string, { owner, base, form }: TemplateDraft): NutritionForm {
  const unsent = form === base ? unsentTemplatesOf(owner)[id] : undefined;
  if (!unsent?.base) return form;
  const theirs = rebased({ base: unsent.base, form: unsent.form }, base);
  return rebased({ base, form }, theirs.form).form;
}

/** Changes the draft and saves it. Throws if the draft is gone, since its editor has closed and all is saved. */
export function editTemplate(client: QueryClient, id: string, change: Change): void {
  if (!draftOf(id)) throw new Error();
  update(id, (draft) => ({ form: change(formWithStored(id, draft)) }));
  void save(client, id);
}

/** Resolves once the server has everything in the draft, and rejects if that fails. */
export async function storeTemplate(client: QueryClient, id: string): Promise<void> {
  const draft = draftOf(id);
  if (draft && needsSave(draft)) void save(client, id);
  await inTurn(async () => undefined);
  const error = draftOf(id)?.error;
  if (error) throw error;
}

/**
 * Resumes saves that an earlier run of the app has left, and those that failed while the templates couldn't be fetched
 * either. `templates` have just been fetched. Changes that the server refuses here are lost with this run, unless the
 * coach edits them.
 */
export function resumeTemplates(client: QueryClient, templates: readonly NutritionPlan[]): void {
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
    const stored = templates.find((template) => template.id === id);
    const close = openTemplate(id, owner, (stored && templateForm(stored)) ?? form);
    if (!draft) follow(client, id, stored);
    void save(client, id).then(() => {
      // Otherwise the error would show at every start.
      if (!draft?.error && isRefusal(draftOf(id)?.error)) forgetUnsentTemplate(owner, id);
    });
    close();
  }
}

/** Merges the newest version into a draft, after its queued saves. */
export const followTemplate = (client: QueryClient, id: string): Promise<void> =>
  inTurn(() => catchUp(client, id)).catch(() => undefined);

/** The same after a refetch, for when another device may have changed the template. Saves wait for it. */
export function catchUpTemplate(client: QueryClient, id: string): Promise<void> {
  void client.invalidateQueries({ queryKey: queryKeys.planTemplatesAll, refetchType: "none" });
  return followTemplate(client, id);
}

export const retryTemplate = (client: QueryClient, id: string): void => void save(client, id);

interface StoredChange {
  id: string;
  owner: string;
  /** The template as it was read, in case there is no draft. */
  read: NutritionForm;
  change: Change;
}

/** Not optimistic, for forms that wait for the response. */
export const useChangeStoredTemplate = (options?: WriteOptions<StoredChange, void>) =>
  useWrite(
    {
      write: async ({ id, owner, read, change }: StoredChange, client) => {
        // Keeps the draft open until this has had its turn, since queued saves depend on it.
        const close = openTemplate(id, owner, read);
        try {
          await inTurn(async () => {
            await catchUp(client, id);
            const base = draftOf(id)?.form ?? read;
            const changed = change(base);
            await store(client, id, owner, changed);
            // An editor may have changed the draft meanwhile.
            update(id, ({ form }) => ({ ...rebased({ base, form }, changed), error: null }));
            if (!draftOf(id)?.saves) forgetUnsentTemplate(owner, id);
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
        await storeTemplate(client, id);
        const answer = await inTurn(() => plans.updateTemplate(id, template));
        await catchUpTemplate(client, id);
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
        inTurn(async () => {
          const owner = getLocalDataOwner();
          const answer = await plans.deleteTemplate(id);
          put(id, undefined);
          if (owner) forgetUnsentTemplate(owner, id);
          return answer;
        }),
      settled: [queryKeys.planTemplatesAll],
      awaitsRefetch: true,
    },
    options,
  );

/**
 * Creates a draft, or joins the existing one, until the returned function is called. A new one begins with the changes
 * that an earlier run has left.
 */
export function openTemplate(id: string, owner: string, read: NutritionForm): () => void {
  const created = (): TemplateDraft => {
    const unsent = unsentTemplatesOf(owner)[id] ?? { base: read, form: read, known: [] };
    // Without a stored base, no food counts as deleted.
    const base = unsent.base ?? { ...read, meals: [] };
    return { ...unsent, base, owner, saves: 0, error: null, editors: 0 };
  };
  const draft = draftOf(id) ?? created();
  put(id, { ...draft, editors: draft.editors + 1 });
  return () => update(id, (opened) => ({ editors: opened.editors - 1 }));
}
