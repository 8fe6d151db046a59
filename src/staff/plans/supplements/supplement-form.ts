import type { Supplement } from "@/domain/records";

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

/** A text that is empty or no number isn't sent. */
function numberIn(text: string): number | undefined {
  const number = text.trim() === "" ? Number.NaN : Number(text);
  return Number.isFinite(number) ? number : undefined;
}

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
    calories: numberIn(form.calories),
    protein: numberIn(form.protein),
    carbs: numberIn(form.carbs),
    fat: numberIn(form.fat),
    status: "approved",
  };
}
