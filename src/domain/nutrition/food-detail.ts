import type { Translate } from "@/i18n/translate";
import { numberOrZero, roundTo } from "../numbers";
import {
  defaultAmountForFood,
  formatAmountLabel,
  gramsToAmount,
  normalizeAmountUnit,
  pieceLabelKey,
  referenceServingGrams,
  roundAmountForUnit,
  scaleFoodMacros,
} from "./food-amounts";
import { loggedFoodAmount } from "./macros";
import type { Food, LoggedFood } from "./records";

export const FOOD_DETAIL_MODES = { add: "add", edit: "edit" } as const;
export type FoodDetailMode = keyof typeof FOOD_DETAIL_MODES;

export type FoodOriginBadge = "addedByYou" | "pendingReview" | "verified";

/** Where a food comes from. A user's own food says so even after it was verified. */
export function foodOriginBadge(
  food: Food | null | undefined,
  { userId }: { userId?: string | null } = {},
): FoodOriginBadge | null {
  if (!food) return null;
  if (userId && food.createdById && String(food.createdById) === String(userId))
    return food.status === "pending" ? "pendingReview" : "addedByYou";
  return food.isVerified === true || food.sourceType === "verified_admin" ? "verified" : null;
}

const MICRONUTRIENTS = [
  { key: "fiber", labelKey: "app.foodDetail.fiber", unit: "g", decimals: 1 },
  { key: "sugar", labelKey: "app.foodDetail.sugar", unit: "g", decimals: 1 },
  { key: "sodium", labelKey: "app.foodDetail.sodium", unit: "mg", decimals: 0 },
] as const;

/** The known micronutrients of so many servings. */
export function scaledFoodMicros(food: Food | null | undefined, scale: number) {
  const servings = Number.isFinite(scale) ? scale : 0;
  return MICRONUTRIENTS.flatMap(({ key, labelKey, unit, decimals }) => {
    const perServing = food?.[key] ?? null;
    if (perServing === null) return [];
    return { key, labelKey, unit, value: roundTo(numberOrZero(perServing) * servings, decimals) };
  });
}

/** The amount to start with: that of the logged row being edited, else one serving. */
export function initialFoodAmount(food: Food | null | undefined, logged?: LoggedFood | null) {
  const { quantity, unit } = loggedFoodAmount(logged, food);
  if (quantity > 0) return { amount: String(quantity), unit };
  const serving = defaultAmountForFood(food);
  return { amount: serving.amount, unit: serving.unit };
}

export function foodDetailSubmit(food: Food | null | undefined, amount: unknown, unit: unknown) {
  const quantity = numberOrZero(amount);
  const scaled = scaleFoodMacros(food, amount, unit);
  return { quantity, scaled, valid: quantity > 0 && scaled.grams > 0 };
}

export function foodDetailSubmitLabel(
  mode: FoodDetailMode,
  destinationLabel: string | null | undefined,
  t: Translate,
): string {
  if (mode === "edit") return t("app.foodDetail.saveChanges");
  return destinationLabel
    ? t("app.foodDetail.addTo", { destination: destinationLabel })
    : t("app.foodDetail.add");
}

/** "Values per 1 egg (55 g)" for a food that comes in pieces; null for one that is weighed. */
export function valuesPerPieceText(food: Food | null | undefined, t: Translate): string | null {
  if (normalizeAmountUnit(food?.servingUnit) !== "pcs") return null;
  const grams = referenceServingGrams(food);
  const pieces = roundAmountForUnit(gramsToAmount(grams, "pcs", food), "pcs");
  const word = t(`coach.nutrition.units.${pieceLabelKey(food)}`);
  return t("coach.nutrition.valuesPerPiece", {
    piece: formatAmountLabel(pieces, "pcs", word),
    grams: roundTo(grams),
  });
}
