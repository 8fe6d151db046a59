import { numberOrZero, roundTo } from "@/domain/numbers";
import {
  formatAmountLabel,
  gramsToAmount,
  normalizeAmountUnit,
  pieceLabelKey,
  referenceServingGrams,
} from "@/domain/nutrition/food-amounts";
import type { Food } from "@/domain/nutrition/records";
import type { Translate } from "@/i18n/translate";

/** The amount that a food's energy belongs to: "100 g", "1 egg", and "3 pcs" for a handful of them. */
function servingText(food: Food, t: Translate): string {
  const unit = normalizeAmountUnit(food.servingUnit);
  if (unit !== "pcs" && numberOrZero(food.servingSize) <= 0) return "";
  const amount = gramsToAmount(referenceServingGrams(food), unit, food);
  const word = unit === "pcs" ? pieceLabelKey(food) : unit;
  const isWeight = unit === "g" || unit === "ml";
  return formatAmountLabel(isWeight ? roundTo(amount) : amount, t(`coach.nutrition.units.${word}`));
}

/** The line below a food's name in a list. */
export const foodRowSubtitle = (food: Food, t: Translate): string =>
  [
    `${roundTo(numberOrZero(food.calories))} ${t("foodSearch.kcal")}`,
    servingText(food, t),
    food.brandName ?? "",
  ]
    .filter(Boolean)
    .join(" · ");
