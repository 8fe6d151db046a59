import { failureStatus } from "@/data/device/failure-kinds";
import { unsentTemplatesOf } from "@/data/device/unsent-templates";
import { resolveMealSlotKey } from "@/domain/nutrition/meal-slots";
import type { Versions } from "@/domain/nutrition/merge-templates";
import {
  defaultMealName,
  type MealRow,
  type NutritionForm,
  templateToNutritionForm,
} from "@/domain/nutrition/plan-form";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { currentLocale, translateOutsideReact } from "@/i18n/locale";
import { blockRestart } from "@/platform/lifecycle/restart-block";
import { createValueStore } from "@/platform/value-store";

// Meal templates being edited, in memory. A template is saved as a whole, so all screens share one draft of it. The
// draft exists until no editor is open and everything is saved, so that a reopened editor continues from it.
// `template-queue.ts` sends it to the server.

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

/** All drafts by template id. */
export const templateDrafts = createValueStore<ReadonlyMap<string, TemplateDraft>>(new Map());

export const draftOf = (id: string): TemplateDraft | undefined => templateDrafts.get().get(id);

/**
 * Creates a draft, or joins the existing one, until the returned function is called. A new one begins with the changes
 * that an earlier run has left on the phone.
 */
export function openTemplate(id: string, owner: string, read: NutritionForm): () => void {
  const created = (): TemplateDraft => {
    const unsent = unsentTemplatesOf(owner)[id] ?? { base: read, form: read, known: [] };
    // Without a stored base, no food counts as deleted.
    const base = unsent.base ?? { ...read, meals: [] };
    return { ...unsent, base, owner, saves: 0, error: null, editors: 0 };
  };
  const draft = draftOf(id) ?? created();
  setDraft(id, { ...draft, editors: draft.editors + 1 });
  return () => updateDraft(id, (opened) => ({ editors: opened.editors - 1 }));
}

export function updateDraft(id: string, fields: (draft: TemplateDraft) => Partial<TemplateDraft>): void {
  const draft = draftOf(id);
  if (draft) setDraft(id, { ...draft, ...fields(draft) });
}

export const dropDraft = (id: string): void => setDraft(id, undefined);

/**
 * Drops the drafts whose save has failed. `resumeSaves` continues with what the phone has stored of them after the next
 * sign-in.
 */
export function dropFailedDrafts(): void {
  for (const [id, { saves, error }] of templateDrafts.get()) if (saves === 0 && error) dropDraft(id);
}

let allowRestart: (() => void) | undefined;

/** Keeps a draft only while an editor is open or something is unsaved. An unsaved one blocks a restart of the app. */
function setDraft(id: string, draft: TemplateDraft | undefined): void {
  const next = new Map(templateDrafts.get());
  if (draft && (draft.editors > 0 || isUnsaved(draft))) next.set(id, draft);
  else next.delete(id);
  templateDrafts.set(next);
  const isAnyUnsaved = [...next.values()].some(isUnsaved);
  if (isAnyUnsaved) allowRestart ??= blockRestart();
  else {
    allowRestart?.();
    allowRestart = undefined;
  }
}

const isUnsaved = ({ saves, error }: TemplateDraft): boolean =>
  saves > 0 || (error !== null && !isDeletedElsewhere(error));

/** Deleted on another device: there is nothing left to save. */
export const isDeletedElsewhere = (error: Error): boolean => failureStatus(error) === 404;

/** A template as its editor needs it. A meal without a name would not be saved, so it gets that of its slot. */
export function templateForm(template: NutritionPlan): NutritionForm | null {
  const form = templateToNutritionForm(template, currentLocale());
  const named = (meal: MealRow): MealRow =>
    meal.name.trim()
      ? meal
      : { ...meal, name: defaultMealName(resolveMealSlotKey(meal), translateOutsideReact) };
  return form && { ...form, meals: form.meals.map(named) };
}
