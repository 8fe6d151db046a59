import { typedFigure } from "@/domain/numbers";
import type { Supplement } from "@/domain/nutrition/records";

/** A coach's own supplement as it is typed. */
export type SupplementForm = Record<
  | "name"
  | "brand"
  | "category"
  | "description"
  | "dosage"
  | "timing"
  | "form"
  | "calories"
  | "protein"
  | "carbs"
  | "fat",
  string
>;

export const emptySupplementForm = (): SupplementForm => ({
  name: "",
  brand: "",
  category: "other",
  description: "",
  dosage: "",
  timing: "anytime",
  form: "capsule",
  calories: "",
  protein: "",
  carbs: "",
  fat: "",
});

export const SUPPLEMENT_FIGURES = ["calories", "protein", "carbs", "fat"] as const;

export const isFigureWrong = (text: string): boolean => typedFigure(text) === undefined;

export const canSaveSupplement = (form: SupplementForm): boolean =>
  form.name.trim() !== "" && !SUPPLEMENT_FIGURES.some((field) => isFigureWrong(form[field]));

export function supplementFormToPayload(form: SupplementForm): Supplement {
  const { name, description, brand, dosage, timing, form: shape, category } = form;
  return {
    name: { en: name.trim() },
    brand: brand.trim() || undefined,
    category: category || "other",
    description: description.trim() ? { en: description.trim() } : undefined,
    dosage: dosage.trim() || undefined,
    timing: timing || undefined,
    form: shape || undefined,
    calories: typedFigure(form.calories) ?? undefined,
    protein: typedFigure(form.protein) ?? undefined,
    carbs: typedFigure(form.carbs) ?? undefined,
    fat: typedFigure(form.fat) ?? undefined,
    status: "approved",
    // `satisfies` reports a forgotten form field, which would never be saved.
  } satisfies Record<keyof SupplementForm | "status", unknown>;
}
