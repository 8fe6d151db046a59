import { nextLocalId } from "../local-id";
import { numberBlankAsZero, numberOrZero, roundTo } from "../numbers";
import { asArray, localizedName } from "../replies";
import {
  type AmountUnit,
  amountToGrams,
  convertAmountBetweenUnits,
  countedUnit,
  defaultAmountForFood,
  foodInGrams,
  gramsToAmount,
  multiplyMacros,
  normalizeAmountUnit,
  referenceServingGrams,
  roundAmountForUnit,
  stepForUnit,
} from "./food-amounts";
import type { Food, FoodScanItem, FoodScanResult, Macros } from "./records";
import { typedAmount } from "./typed-amount";

const MICROS = ["fiber", "sugar", "sodium"] as const;

/** Null if the value of the food, or of one of the foods, is unknown. */
export type MealNutrition = Macros & Record<(typeof MICROS)[number], number | null>;

export type DraftSource = "photo" | "note" | "estimate";

interface Draft {
  id: string;
  scanItem: FoodScanItem;
  /** As typed. */
  amount: string;
  /** The user has entered the amount. */
  isAmountOwn: boolean;
  unit: AmountUnit;
  /** What one piece weighs, in grams. */
  pieceReference: { servingSize: number };
  isEaten: boolean;
  source: DraftSource | null;
}

/** One food of an analysed meal while it is corrected. Immutable: an edit creates a new one. */
export interface DraftItem extends Draft {
  /** The number in `amount`; null if it is invalid. */
  value: number | null;
  grams: number;
  scaledNutrition: MealNutrition;
}

/** With fewer calories in a serving, such as in black coffee, they tell nothing about its weight. */
const LEAST_CALORIES = 10;

/**
 * What a library food that is served by the piece or cup is assumed to weigh: with its real weight, the logged meal
 * would have other calories than the scan. 0 for other foods, and if neither the calories nor the unit tell how many
 * pieces or cups it is.
 */
function assumedGrams({ matchedFood, nutrition, quantity, unit }: FoodScanItem): number {
  const served = countedUnit(matchedFood);
  const perServing = numberOrZero(matchedFood?.calories);
  if (served && perServing >= LEAST_CALORIES)
    return (numberOrZero(nutrition?.calories) / perServing) * referenceServingGrams(matchedFood);
  return served === normalizeAmountUnit(unit) ? amountToGrams(quantity, unit, matchedFood) : 0;
}

const reportedGrams = ({ estimatedQuantityGrams }: FoodScanItem): number =>
  Math.max(1, numberBlankAsZero(estimatedQuantityGrams) ?? 100);

/** The weight that a food's `nutrition` belongs to. */
const estimatedGrams = (item: FoodScanItem): number => assumedGrams(item) || reportedGrams(item);

export function scaleNutritionForGrams(item: FoodScanItem, grams: number): MealNutrition {
  const factor = grams / estimatedGrams(item);
  const micro = (value: unknown) =>
    value === null || value === undefined ? null : numberOrZero(value) * factor;
  const { fiber, sugar, sodium } = item.nutrition ?? {};
  return {
    ...multiplyMacros(item.nutrition, factor),
    fiber: micro(fiber),
    sugar: micro(sugar),
    sodium: micro(sodium),
  };
}

function withFigures(draft: Draft): DraftItem {
  const value = typedAmount(draft.amount);
  const grams = amountToGrams(value, draft.unit, draft.pieceReference);
  return { ...draft, value, grams, scaledNutrition: scaleNutritionForGrams(draft.scanItem, grams) };
}

function sourceOf({ visibility, detectedBy, type, isEstimated }: FoodScanItem): DraftSource | null {
  if (visibility === "hidden" || detectedBy === "voice") return "note";
  if (type === "ai_estimate" || isEstimated === true) return "estimate";
  return detectedBy === "image" || detectedBy === "both" ? "photo" : null;
}

/** Whether a cup or spoon weighs about as much as estimated. One of popcorn doesn't: it would have 30 times its energy. */
function isUsualWeight(quantity: number, unit: AmountUnit, estimated: number): boolean {
  const ratio = amountToGrams(quantity, unit) / estimated;
  return ratio >= 0.8 && ratio <= 1.25;
}

/** Rounded as its unit is, unless that changes it by more than 1 %: 1.99 pieces are 2, but 1.05 aren't 1.1. */
function readableAmount(amount: number, unit: AmountUnit): string {
  const rounded = roundAmountForUnit(amount, unit);
  return String(Math.abs(rounded - amount) > amount / 100 ? roundTo(amount, 2) : rounded);
}

function draftItemFrom(scanItem: FoodScanItem, position: number): DraftItem {
  const { matchedFood, pendingFoodItemId, name, eaten } = scanItem;
  const unit = normalizeAmountUnit(scanItem.unit);
  const quantity = numberOrZero(scanItem.quantity);
  const grams = estimatedGrams(scanItem);
  const hasOwnWeight = unit === "pcs" || scanItem.estimatedQuantityGrams === undefined;
  const isCounted = unit !== "g" && quantity > 0 && (hasOwnWeight || isUsualWeight(quantity, unit, grams));
  const servingSize =
    unit === "pcs" && quantity > 0
      ? grams / quantity
      : numberOrZero(matchedFood?.servingSize) > 0
        ? foodInGrams(matchedFood).servingSize
        : grams;
  // "2 cups" of popcorn instead of the 480 g that they are assumed to weigh.
  const ownUnit = assumedGrams(scanItem) > 0 ? countedUnit(matchedFood) : null;
  const inOwnUnit = ownUnit && readableAmount(gramsToAmount(grams, ownUnit, { servingSize }), ownUnit);
  return withFigures({
    id: `${matchedFood?.id ?? pendingFoodItemId ?? name ?? "scan-item"}-${position}`,
    scanItem: { ...scanItem, localId: nextLocalId("scanned") },
    amount: isCounted ? String(roundAmountForUnit(quantity, unit)) : (inOwnUnit ?? String(roundTo(grams))),
    isAmountOwn: false,
    unit: isCounted ? unit : (ownUnit ?? "g"),
    pieceReference: { servingSize },
    isEaten: eaten !== false,
    source: sourceOf(scanItem),
  });
}

export const draftItemsOf = (result: FoodScanResult | null | undefined): DraftItem[] =>
  asArray(result?.items).map(draftItemFrom);

/**
 * What an entered amount weighs as another food. "3 pieces" stay three if that food is served by the piece; otherwise
 * they have the weight that the scan has estimated, not the one that the app assumes.
 */
function gramsAs(food: Food, { scanItem, value, unit, grams }: DraftItem): number {
  if (unit === countedUnit(food)) return amountToGrams(value, unit, food);
  const isWeight = ["g", "ml", "oz"].includes(unit);
  return isWeight ? grams : (grams / estimatedGrams(scanItem)) * reportedGrams(scanItem);
}

/**
 * A food of the library as part of the meal. It may replace another one, and then takes over a weight that the user has
 * entered.
 */
export function draftItemFromFood(food: Food, locale: string, replaced?: DraftItem): DraftItem {
  const grams = Math.max(1, referenceServingGrams(food));
  const name = localizedName(food.name, locale);
  const { calories, protein, carbs, fat } = multiplyMacros(food, 1);
  const { fiber = null, sugar = null, sodium = null } = food;
  const localId = nextLocalId(`added-${food.id ?? name}`);
  const ownGrams = replaced?.isAmountOwn ? roundAmountForUnit(gramsAs(food, replaced), "g") : 0;
  return withFigures({
    id: replaced?.id ?? localId,
    scanItem: {
      // A new id even if it replaces another food, which may have been logged already.
      localId,
      name,
      category: food.category ?? null,
      matchedExistingItem: true,
      pendingFoodItemId: null,
      estimatedQuantityGrams: grams,
      isVerified: Boolean(food.isVerified),
      matchedFood: food,
      nutrition: { calories, protein, carbs, fat, fiber, sugar, sodium },
    },
    amount: ownGrams > 0 ? String(ownGrams) : defaultAmountForFood(food).amount,
    isAmountOwn: ownGrams > 0,
    unit: "g",
    pieceReference: { servingSize: Math.max(1, foodInGrams(food).servingSize) },
    isEaten: true,
    source: null,
  });
}

export const withAmount = (item: DraftItem, amount: string): DraftItem =>
  withFigures({ ...item, amount, isAmountOwn: true });

/** One step up or down, but at least one step. */
export function withStep(item: DraftItem, direction: 1 | -1): DraftItem {
  const step = stepForUnit(item.unit);
  const next = Math.max(step, (item.value ?? 0) + direction * step);
  return withAmount(item, String(roundAmountForUnit(next, item.unit)));
}

/** The same weight in another unit. */
export function withUnit(item: DraftItem, unit: AmountUnit): DraftItem {
  if (unit === item.unit) return item;
  const converted = convertAmountBetweenUnits(item.value, item.unit, unit, item.pieceReference);
  return withFigures({ ...item, unit, amount: String(converted || stepForUnit(unit)) });
}

/** Whether a food counts and is logged. Without an amount or known values it only stays in the list. */
export const isLoggable = ({ isEaten, grams, scanItem }: DraftItem): boolean =>
  isEaten && grams > 0 && Boolean(scanItem.nutrition);

export function sumNutrition(items: readonly DraftItem[]): MealNutrition {
  const values = items.map(({ scaledNutrition }) => scaledNutrition);
  const sum = (key: keyof MealNutrition) => values.reduce((total, one) => total + (one[key] ?? 0), 0);
  const known = (key: (typeof MICROS)[number]) =>
    values.length > 0 && values.every((one) => one[key] !== null) ? sum(key) : null;
  return {
    calories: sum("calories"),
    protein: sum("protein"),
    carbs: sum("carbs"),
    fat: sum("fat"),
    fiber: known("fiber"),
    sugar: known("sugar"),
    sodium: known("sodium"),
  };
}

export const itemForLogging = ({ scanItem, grams, scaledNutrition }: DraftItem): FoodScanItem => ({
  ...scanItem,
  quantityGrams: grams,
  nutrition: scaledNutrition,
});
