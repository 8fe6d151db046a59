import type { QueryClient } from "@tanstack/react-query";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { failureStatus, isRefusal } from "@/data/device/failure-kinds";
import {
  forgetUnsentTemplate,
  isStillKnown,
  keepUnsentTemplate,
  markOf,
  unsentTemplatesOf,
} from "@/data/device/unsent-templates";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { isSignedIn } from "@/data/server/session-user";
import {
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
import { holdInUse } from "@/platform/in-use";
import { notice } from "@/platform/notice";
import { serially } from "@/platform/serially";
import { createValueStore } from "@/platform/value-store";
import { changesOn } from "../core/changes";
import { inList } from "../core/in-reply";
import { refresh } from "../core/refresh";
import { useWrite, type WriteOptions } from "../core/write";
import { failureText } from "../failure-text";

// A template is stored as a whole. So there is one draft of it and one row of saves, whichever screen changes it, until
// no editor is open and the server has everything: who comes back to it goes on where the draft stands.

export interface TemplateDraft {
  /** What the person sees. */
  form: NutritionForm;
  /** Whose template it is. It is saved for nobody else. */
  owner: string;
  /** Saves that haven't ended. */
  saves: number;
  /** Why the last of them failed. */
  error: Error | null;
  /** Open editors. */
  editors: number;
  /** What was sent last, and all that was changed since. Null while nobody knows what has arrived. */
  sent: { form: NutritionForm; since: readonly Change[] } | null;
}

type Change = (form: NutritionForm) => NutritionForm;

/** All drafts by the ids of their templates. */
export const templateDrafts = createValueStore<ReadonlyMap<string, TemplateDraft>>(new Map());

const draftOf = (id: string): TemplateDraft | undefined => templateDrafts.get().get(id);

/** One that was deleted on another device takes no more changes. */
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
  if (isAnyUnsaved) release ??= holdInUse();
  else {
    release?.();
    release = undefined;
  }
}

function update(id: string, fields: (draft: TemplateDraft) => Partial<TemplateDraft>): void {
  const draft = draftOf(id);
  if (draft) put(id, { ...draft, ...fields(draft) });
}

const inTurn = <Result>(id: string, job: () => Promise<Result>): Promise<Result> =>
  serially(`template ${id}`, job);

/** A template as the server has shown it last. */
export const storedTemplate = (client: QueryClient, id: string): NutritionPlan | undefined =>
  client
    .getQueriesData<Reply<NutritionPlan[]>>({ queryKey: queryKeys.planTemplatesAll })
    .flatMap(([, lists]) => asArray(lists))
    .find((template) => template.id === id);

/** Sends the whole template; the cached lists show it at once, without being read again. */
async function store(client: QueryClient, id: string, owner: string, form: NutritionForm): Promise<void> {
  const same = (lists: unknown) => lists;
  update(id, () => ({ sent: { form, since: [] } }));
  try {
    // A list that was asked for before the save would show what stood there before.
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
  } catch (error) {
    update(id, () => ({ sent: null }));
    throw error;
  }
}

function tell(owner: string, error: Error): void {
  if (isSignedIn(owner)) notice.error(failureText(error, translateOutsideReact("coach.nutrition.saveError")));
}

/** Whoever has left goes on with what lies on the phone when they are back: see `resumeTemplates`. */
export function dropFailedTemplates(): void {
  for (const [id, { saves, error }] of templateDrafts.get()) if (saves === 0 && error) put(id, undefined);
}

/** Saves what the draft holds when its turn comes. It never rejects: what failed stands in the draft. */
function save(client: QueryClient, id: string): Promise<void> {
  update(id, ({ saves }) => ({ saves: saves + 1, error: null }));
  const changed = draftOf(id);
  if (changed) keepUnsentTemplate(changed.owner, id, changed.form, storedTemplate(client, id));
  const job = async () => {
    const draft = draftOf(id);
    if (!draft) return;
    keepUnsentTemplate(draft.owner, id, draft.form, nutritionFormToPayload(draft.form));
    const failure = await store(client, id, draft.owner, draft.form).then(
      () => null,
      (error: Error) => error,
    );
    const isLast = draftOf(id)?.saves === 1;
    if (isLast && (!failure || isRefusal(failure))) forgetUnsentTemplate(draft.owner, id);
    // The saves behind this one send its changes too.
    update(id, ({ saves }) => ({ saves: saves - 1, error: saves === 1 ? failure : null }));
    if (!failure || draftOf(id)?.error !== failure) return;
    if (!isSignedIn(draft.owner)) return dropFailedTemplates();
    tell(draft.owner, failure);
    const stop = onAppEvent("online", () => {
      stop();
      if (draftOf(id)?.error === failure) void save(client, id);
    });
  };
  return changesOn(client).duringSeries(() => inTurn(id, job));
}

/** Shows a change at once and saves it. It throws where the editor has closed meanwhile and all is stored. */
export function editTemplate(client: QueryClient, id: string, change: Change): void {
  if (!draftOf(id)) throw new Error();
  update(id, ({ form, sent }) => ({
    form: change(form),
    sent: sent && { ...sent, since: [...sent.since, change] },
  }));
  void save(client, id);
}

/** Ends when the server has all that the draft shows, and rejects when it doesn't get it. */
export async function storeTemplate(client: QueryClient, id: string): Promise<void> {
  if (draftOf(id)?.error) void save(client, id);
  await inTurn(id, async () => undefined);
  const error = draftOf(id)?.error;
  if (error) throw error;
}

/**
 * Goes on with what an earlier run of the app had no time to store. `templates` are those that the server has just
 * shown: one that was changed on another device since then stays as it is.
 */
export function resumeTemplates(client: QueryClient, templates: readonly NutritionPlan[]): void {
  const owner = getLocalDataOwner();
  if (!owner) return;
  for (const [id, unsent] of Object.entries(unsentTemplatesOf(owner))) {
    if (draftOf(id)) continue;
    const stored = templates.find((template) => template.id === id);
    if (stored && isStillKnown(unsent, stored)) {
      const close = openTemplate(id, owner, unsent.form);
      update(id, () => ({ sent: null }));
      void save(client, id);
      close();
    } else {
      forgetUnsentTemplate(owner, id);
      const text = translateOutsideReact("coach.nutrition.saveError");
      if (stored) tell(owner, new Error(`${unsent.form.name}: ${text}`));
    }
  }
}

/** Each row with the one that stood for it before: by its id, else by what it is. */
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
 * The server names all rows anew with each save. Here they keep their ids: a food that is being chosen, or taken back,
 * would find its meal no more.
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
 * Reads the templates again for an editor that somebody comes back to: what was changed on another device meanwhile would
 * go with the next save. So that waits, and whatever is changed here before the answer is changed there, too. `formOf`
 * makes a draft of a template.
 */
export const catchUpTemplate = (
  client: QueryClient,
  id: string,
  formOf: (template: NutritionPlan) => NutritionForm | null,
): Promise<void> =>
  inTurn(id, async () => {
    const before = storedTemplate(client, id);
    await refresh(client, [queryKeys.planTemplatesAll]);
    const now = storedTemplate(client, id);
    const form = now && formOf(now);
    const sent = draftOf(id)?.sent;
    if (!before || !form || markOf(before) === markOf(now) || !sent) return;
    const read = { ...form, meals: withKnownIds(form.meals, sent.form.meals) };
    update(id, () => ({
      form: sent.since.reduce((changed, change) => change(changed), read),
      sent: { ...sent, form: read },
    }));
  });

/** Tries a failed save again. */
export const retryTemplate = (client: QueryClient, id: string): void => void save(client, id);

interface StoredChange {
  id: string;
  owner: string;
  /** The template as it was read, in case there is no draft. */
  read: NutritionForm;
  change: Change;
}

/** For a form that waits for the answer: what it changes counts only when it is stored. */
export const useChangeStoredTemplate = (options?: WriteOptions<StoredChange, void>) =>
  useWrite(
    {
      write: async ({ id, owner, read, change }: StoredChange, client) => {
        // What is still on its way belongs to the draft, so that must not go before this has had its turn.
        const close = openTemplate(id, owner, read);
        try {
          await inTurn(id, async () => {
            await store(client, id, owner, change(draftOf(id)?.form ?? read));
            // The form may be closed and the editor open by now: what was added there meanwhile stays.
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

// Nothing uses this yet.
/** Replaces a template after all that is on its way to it. An editor that is open goes on with the new one. */
export const useUpdatePlanTemplate = (options?: WriteOptions<NutritionPlanPayload & { id: string }>) =>
  useWrite(
    {
      write: async ({ id, ...template }, client) => {
        await storeTemplate(client, id);
        const answer = await inTurn(id, () => plans.updateTemplate(id, template));
        await catchUpTemplate(client, id, (stored) => templateToNutritionForm(stored, currentLocale()));
        return answer;
      },
    },
    options,
  );

/** Deletes a template after all that is on its way to it. */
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
      waits: true,
    },
    options,
  );

/** Begins a draft, or goes on with the one that is there, until the returned function is called. */
export function openTemplate(id: string, owner: string, form: NutritionForm): () => void {
  const sent = { form, since: [] };
  const { editors = 0, ...known } = draftOf(id) ?? { form, owner, saves: 0, error: null, sent };
  put(id, { ...known, editors: editors + 1 });
  return () => update(id, (draft) => ({ editors: draft.editors - 1 }));
}
