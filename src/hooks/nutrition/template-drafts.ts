import type { QueryClient } from "@tanstack/react-query";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { failureStatus, isRefusal } from "@/data/device/failure-kinds";
import {
  forgetUnsentTemplate,
  isUnchangedElsewhere,
  keepUnsentTemplate,
  templateHash,
  unsentTemplatesOf,
} from "@/data/device/unsent-templates";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { isSignedIn } from "@/data/server/session-user";
import { resolveMealSlotKey } from "@/domain/nutrition/meal-slots";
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
import { changesOn } from "../core/changes";
import { inList } from "../core/in-reply";
import { useWrite, type WriteOptions } from "../core/write";
import { failureText } from "../failure-text";

// A template is stored as a whole. So all screens share one draft of it, whose saves are sent one after another. The
// draft exists until no editor is open and everything is saved, so that a reopened editor continues from it.

export interface TemplateDraft {
  /** What the editor shows. */
  form: NutritionForm;
  /** The template's owner. It is saved for no other account. */
  owner: string;
  /** Saves that are queued or in flight. */
  saves: number;
  /** The error of the last save. */
  error: Error | null;
  /** Open editors. */
  editors: number;
  /** The form saved last, and all changes since. */
  saved: { form: NutritionForm; since: readonly Change[] };
}

type Change = (form: NutritionForm) => NutritionForm;

/** All drafts by template id. */
export const templateDrafts = createValueStore<ReadonlyMap<string, TemplateDraft>>(new Map());

const draftOf = (id: string): TemplateDraft | undefined => templateDrafts.get().get(id);

/** Deleted on another device: there is nothing left to save. */
const isDeleted = (error: Error): boolean => failureStatus(error) === 404;

const isUnsaved = ({ saves, error }: TemplateDraft): boolean =>
  saves > 0 || (error !== null && !isDeleted(error));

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

const inTurn = <Result>(id: string, job: () => Promise<Result>): Promise<Result> =>
  serially(`template ${id}`, job);

/** A template from the cached lists. */
export const storedTemplate = (client: QueryClient, id: string): NutritionPlan | undefined =>
  client
    .getQueriesData<Reply<NutritionPlan[]>>({ queryKey: queryKeys.planTemplatesAll })
    .flatMap(([, lists]) => asArray(lists))
    .find((template) => template.id === id);

/** Sends the whole template, and updates it in the cached lists without a refetch. */
async function store(client: QueryClient, id: string, owner: string, form: NutritionForm): Promise<void> {
  const same = (lists: unknown) => lists;
  const sent = draftOf(id)?.saved.since.length;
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
  update(id, ({ saved }) => ({ saved: { form, since: saved.since.slice(sent) } }));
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

/** Whether the last save or fetch has failed, so that another device may have changed the template unnoticed. */
function mayBeStale(client: QueryClient, { saves, error }: TemplateDraft): boolean {
  const lists = client.getQueryCache().findAll({ queryKey: queryKeys.planTemplatesAll });
  return saves === 0 && (error !== null || lists.some(({ state }) => state.status === "error"));
}

/** Queues a save of the draft as it will be by then. Never rejects: the error is stored in the draft. */
function save(client: QueryClient, id: string): Promise<void> {
  const changed = draftOf(id);
  if (changed) {
    if (mayBeStale(client, changed)) void catchUpTemplate(client, id);
    // Later, the cached version may already be another device's.
    const stored = unsentTemplatesOf(changed.owner)[id] ? undefined : storedTemplate(client, id);
    keepUnsentTemplate(changed.owner, id, changed.form, stored);
  }
  update(id, ({ saves }) => ({ saves: saves + 1, error: null }));
  const job = async () => {
    const draft = draftOf(id);
    if (!draft) return;
    keepUnsentTemplate(draft.owner, id, draft.form, nutritionFormToPayload(draft.form));
    const failure = await store(client, id, draft.owner, draft.form).then(
      () => null,
      (error: Error) => error,
    );
    const isLast = draftOf(id)?.saves === 1;
    // Refused changes stay stored, so that the coach can still correct them after a restart.
    if (isLast && (!failure || isDeleted(failure))) forgetUnsentTemplate(draft.owner, id);
    // The saves queued behind this one include its changes, so only the last error counts.
    update(id, ({ saves }) => ({ saves: saves - 1, error: saves === 1 ? failure : null }));
    if (!failure || draftOf(id)?.error !== failure) return;
    if (!isSignedIn(draft.owner)) return dropFailedTemplates();
    tell(draft.owner, failure);
    // Only the coach can correct it.
    if (isRefusal(failure)) return;
    const stop = onAppEvent("online", () => {
      stop();
      if (draftOf(id)?.error === failure) void save(client, id);
    });
  };
  return changesOn(client).batchRefetches(() => inTurn(id, job));
}

/** Changes the draft and saves it. Throws if the draft is gone, since its editor has closed and all is saved. */
export function editTemplate(client: QueryClient, id: string, change: Change): void {
  if (!draftOf(id)) throw new Error();
  update(id, ({ form, saved }) => ({
    form: change(form),
    saved: { ...saved, since: [...saved.since, change] },
  }));
  void save(client, id);
}

/** Resolves once the server has everything in the draft, and rejects if that fails. */
export async function storeTemplate(client: QueryClient, id: string): Promise<void> {
  if (draftOf(id)?.error) void save(client, id);
  await inTurn(id, async () => undefined);
  const error = draftOf(id)?.error;
  if (error) throw error;
}

/**
 * Resumes saves that an earlier run of the app has left. `templates` have just been fetched: one that was changed on
 * another device since then stays as it is, and the unsent changes are dropped with a notice. Those that the server
 * refuses here are lost with this run, unless the coach edits them.
 */
export function resumeTemplates(client: QueryClient, templates: readonly NutritionPlan[]): void {
  const owner = getLocalDataOwner();
  if (!owner) return;
  for (const [id, unsent] of Object.entries(unsentTemplatesOf(owner))) {
    const draft = draftOf(id);
    if (draft && isUnsaved(draft)) continue;
    const stored = templates.find((template) => template.id === id);
    if (stored && isUnchangedElsewhere(unsent, stored)) {
      const close = openTemplate(id, owner, unsent.form);
      void save(client, id).then(() => {
        // Otherwise the error would show at every start.
        if (isRefusal(draftOf(id)?.error)) forgetUnsentTemplate(owner, id);
      });
      close();
    } else {
      forgetUnsentTemplate(owner, id);
      const text = translateOutsideReact("coach.nutrition.saveError");
      if (stored) tell(owner, new Error(`${unsent.form.name}: ${text}`));
      const form = stored && templateForm(stored);
      if (form) update(id, () => ({ form, saved: { form, since: [] } }));
    }
  }
}

/** Joins each row with its former version, found by its id or else by its content. */
function paired<Row extends { localId: string }>(
  rows: readonly Row[],
  before: readonly Row[],
  isSame: (row: Row, old: Row) => boolean,
  joined: (row: Row, old: Row) => Row,
): Row[] {
  const left = before.filter((old) => !rows.some(({ localId }) => localId === old.localId));
  return rows.map((row) => {
    const old =
      before.find(({ localId }) => localId === row.localId) ?? left.find((other) => isSame(row, other));
    if (!old) return row;
    if (left.includes(old)) left.splice(left.indexOf(old), 1);
    return joined(row, old);
  });
}

/**
 * The server gives all rows new ids with each save. Here they keep their ids, or a food that is just being chosen or
 * undone wouldn't find its meal.
 */
const withKnownIds = (meals: readonly MealRow[], before: readonly MealRow[]): MealRow[] =>
  paired(
    meals,
    before,
    (meal, old) =>
      meal.name === old.name && meal.dayType === old.dayType && meal.mealTiming === old.mealTiming,
    (meal, { localId, foods }) => ({
      ...meal,
      localId,
      foods: paired(
        meal.foods,
        foods,
        (food, old) => food.foodId === old.foodId,
        (food, old) => ({ ...food, localId: old.localId }),
      ),
    }),
  );

/**
 * Refetches the templates, since the next save of a stale draft would overwrite changes from another device. Saves wait
 * for the response, and the unsaved changes are re-applied to it.
 */
export const catchUpTemplate = (client: QueryClient, id: string): Promise<void> =>
  inTurn(id, async () => {
    const before = storedTemplate(client, id);
    await client.refetchQueries({ queryKey: queryKeys.planTemplatesAll }, { cancelRefetch: false });
    const now = storedTemplate(client, id);
    const read = now && templateForm(now);
    const draft = draftOf(id);
    if (!before || !read || !draft) return;
    const { owner, saved } = draft;
    const unsent = unsentTemplatesOf(owner)[id];
    // A save without a response may have arrived.
    if (unsent ? isUnchangedElsewhere(unsent, now) : templateHash(before) === templateHash(now)) return;
    const base = { ...read, meals: withKnownIds(read.meals, saved.form.meals) };
    const form = saved.since.reduce((changed, change) => change(changed), base);
    update(id, () => ({ form, saved: { ...saved, form: base } }));
    if (unsent) keepUnsentTemplate(owner, id, form, now);
  });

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
          await inTurn(id, async () => {
            await store(client, id, owner, change(draftOf(id)?.form ?? read));
            // Applied to the latest draft: an editor may have changed it meanwhile.
            update(id, ({ form }) => ({ form: change(form), error: null }));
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
        const answer = await inTurn(id, () => plans.updateTemplate(id, template));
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
        inTurn(id, async () => {
          const answer = await plans.deleteTemplate(id);
          put(id, undefined);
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
  const { form = read } = unsentTemplatesOf(owner)[id] ?? {};
  const saved = { form: read, since: form === read ? [] : [() => form] };
  const { editors = 0, ...known } = draftOf(id) ?? { form, owner, saves: 0, error: null, saved };
  put(id, { ...known, editors: editors + 1 });
  return () => update(id, (draft) => ({ editors: draft.editors - 1 }));
}
