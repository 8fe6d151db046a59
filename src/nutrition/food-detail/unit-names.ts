import type { AmountUnit } from "@/domain/nutrition/food-amounts";
import type { TextKey } from "@/i18n/translate";

export const UNIT_FULL_KEYS = {
  g: "coach.nutrition.unitsFull.g",
  oz: "coach.nutrition.unitsFull.oz",
  ml: "coach.nutrition.unitsFull.ml",
  cup: "coach.nutrition.unitsFull.cup",
  tbsp: "coach.nutrition.unitsFull.tbsp",
  tsp: "coach.nutrition.unitsFull.tsp",
  pcs: "coach.nutrition.unitsFull.pcs",
} as const satisfies Record<AmountUnit, TextKey>;
