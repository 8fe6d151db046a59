import { type Translate, textOr } from "@/i18n/translate";
import { numberBlankAsZero, numberOrZero, roundTo } from "../numbers";
import type { Food, MacroFields, Macros } from "./records";

export const AMOUNT_UNITS = ["g", "oz", "ml", "cup", "tbsp", "tsp", "pcs"] as const;
export type AmountUnit = (typeof AMOUNT_UNITS)[number];

/** An amount as it is stored or typed, not validated yet. */
interface StoredAmount {
  quantity?: unknown;
  unit?: unknown;
}

export interface FoodAmount {
  quantity: number;
  unit: AmountUnit;
}

/** The fields that determine how much a serving weighs. */
type Serving = Pick<Food, "servingSize" | "servingUnit" | "sourceType" | "calories">;
type ServedFood = Serving & MacroFields;

interface UnitRule {
  grams: number;
  decimals: number;
  step: number;
  presets: readonly number[];
  /** Whether a stored amount of this size was meant in grams, and saved with the wrong unit. */
  isGramWeight: (amount: number) => boolean;
}

const never = () => false;
const above = (most: number) => (amount: number) => amount > most;

const UNITS: Record<AmountUnit, UnitRule> = {
  g: { grams: 1, decimals: 1, step: 10, presets: [50, 100, 150, 200, 300], isGramWeight: never },
  ml: { grams: 1, decimals: 1, step: 10, presets: [50, 100, 150, 200, 250], isGramWeight: never },
  oz: { grams: 28.3495, decimals: 2, step: 0.5, presets: [1, 2, 4, 6, 8], isGramWeight: above(16) },
  cup: { grams: 240, decimals: 2, step: 0.25, presets: [0.25, 0.5, 1, 1.5, 2], isGramWeight: above(10) },
  tbsp: { grams: 15, decimals: 1, step: 1, presets: [1, 2, 3, 4, 5], isGramWeight: above(30) },
  tsp: { grams: 5, decimals: 1, step: 1, presets: [1, 2, 3, 4, 5], isGramWeight: above(30) },
  pcs: {
    grams: 100,
    decimals: 1,
    step: 1,
    presets: [1, 2, 3, 4, 5],
    isGramWeight: (amount) => amount >= 20 && amount <= 500,
  },
};

const PIECE_WORDS = new Set(
  "pcs pc piece pieces egg eggs serving servings slice slices bar bars unit units plate".split(" "),
);

const wordOf = (unit: unknown): string => (typeof unit === "string" ? unit.trim().toLowerCase() : "");

/** The unit that a text means; whatever is not known counts as grams. */
export function normalizeAmountUnit(unit: unknown): AmountUnit {
  const word = wordOf(unit);
  if (PIECE_WORDS.has(word)) return "pcs";
  return AMOUNT_UNITS.find((known) => known === word) ?? "g";
}

function positive(value: unknown): number | null {
  const number = numberOrZero(value);
  return number > 0 ? number : null;
}

/** A larger serving is always read as a weight. */
export const MOST_COUNTED = 10;
const KCAL_PER_GRAM_OF_FAT = 9;

/** Nothing has more energy than fat, so a serving with more can't be a weight. */
export const isTooRichForGrams = (size: number, calories: unknown): boolean =>
  numberOrZero(calories) / size > KCAL_PER_GRAM_OF_FAT;

/** No spoonful and no ounce weighs as little as a fifth of its measure: "1 tbsp" of soy sauce is no gram. */
const isTooLightForGrams = (size: number, unit: AmountUnit): boolean =>
  ["oz", "tbsp", "tsp"].includes(unit) && size <= UNITS[unit].grams / 5;

/**
 * Servings may be entered as "1 cup" or "3 pieces": `servingSize` is then a count instead of grams. Returns the counted
 * unit, or null if the serving is a weight.
 */
export function countedUnit(food: Serving | null | undefined): AmountUnit | null {
  const size = positive(food?.servingSize);
  if (!size || size > MOST_COUNTED) return null;
  const word = wordOf(food?.servingUnit);
  if (word === "cup") return "cup";
  if (word === "plate" || (word === "piece" && food?.sourceType === "user_submitted")) return "pcs";
  const unit = normalizeAmountUnit(word);
  if (isTooLightForGrams(size, unit)) return unit;
  // An olive of the library does weigh 4 g; but "4 tbsp" of oil are no 4 g, and "1 Stück" of cake is no gram.
  if (!word || !isTooRichForGrams(size, food?.calories)) return null;
  if (unit === "ml" || word === "g") return null;
  // A word that isn't among the units names a piece.
  return unit === "g" ? "pcs" : unit;
}

/** Whether a food's serving is a count, like "2 pieces". How much a piece weighs is then only assumed. */
export const isServedByCount = (food: Serving | null | undefined): boolean => countedUnit(food) !== null;

/**
 * The weight of one counted piece or cup. If the serving is weighed or measured by the spoon, a piece is the whole
 * serving.
 */
function pieceGrams(food: Serving | null | undefined): number {
  const counted = countedUnit(food);
  return counted === "pcs" || counted === "cup" ? UNITS[counted].grams : referenceServingGrams(food);
}

/** The weight of the serving that a food's values belong to. */
export function referenceServingGrams(food: Serving | null | undefined): number {
  const counted = countedUnit(food);
  const size = positive(food?.servingSize);
  return counted && size ? size * UNITS[counted].grams : (size ?? 100);
}

/** Whether an amount has the same unit as the food's serving: 2 scoops aren't 2 g. */
const isInOwnWord = (unit: unknown, food: Serving | null | undefined): boolean =>
  wordOf(unit) === wordOf(food?.servingUnit);

const gramsPer = (unit: unknown, food?: Serving | null): number => {
  const known = (isInOwnWord(unit, food) && countedUnit(food)) || normalizeAmountUnit(unit);
  return known === "pcs" ? pieceGrams(food) : UNITS[known].grams;
};

export const amountToGrams = (amount: unknown, unit: unknown, food?: Serving | null): number =>
  (positive(amount) ?? 0) * gramsPer(unit, food);

export const gramsToAmount = (grams: number, unit: unknown, food?: Serving | null): number =>
  Number.isFinite(grams) && grams > 0 ? grams / gramsPer(unit, food) : 0;

export const roundAmountForUnit = (amount: unknown, unit: unknown): number =>
  roundTo(positive(amount) ?? 0, UNITS[normalizeAmountUnit(unit)].decimals);

/** Converts grams to pieces for a food served by the piece, whose weight is only an assumption; else 0. */
export const piecesIn = (amount: unknown, unit: unknown, food: Serving | null | undefined): number =>
  unit === "g" && countedUnit(food) === "pcs"
    ? roundAmountForUnit(gramsToAmount(numberOrZero(amount), "pcs", food), "pcs")
    : 0;

export const convertAmountBetweenUnits = (
  amount: unknown,
  from: unknown,
  to: unknown,
  food?: Serving | null,
): number => roundAmountForUnit(gramsToAmount(amountToGrams(amount, from, food), to, food), to);

export const multiplyMacros = (values: MacroFields | null | undefined, factor: number): Macros => ({
  calories: numberOrZero(values?.calories) * factor,
  protein: numberOrZero(values?.protein) * factor,
  carbs: numberOrZero(values?.carbs) * factor,
  fat: numberOrZero(values?.fat) * factor,
});

export interface ScaledMacros extends Macros {
  grams: number;
  /** How many servings the amount is. */
  scale: number;
}

/** The macros of an amount of a food, not rounded. */
export function scaleFoodMacros(
  food: ServedFood | null | undefined,
  amount: unknown,
  unit: unknown,
): ScaledMacros {
  const grams = amountToGrams(amount, unit, food);
  const scale = grams / referenceServingGrams(food);
  return { grams, scale, ...multiplyMacros(food, scale) };
}

/**
 * A food's serving and values for a row that stores no serving unit: a counted serving becomes one cup or piece in
 * grams with its share of the values, so that the row is correct by itself.
 */
export function foodInGrams(food: ServedFood | null | undefined): Macros & { servingSize: number } {
  const servingSize = pieceGrams(food);
  return { servingSize, ...multiplyMacros(food, servingSize / referenceServingGrams(food)) };
}

export interface EnergySplit {
  carbsPercent: number;
  fatPercent: number;
  proteinPercent: number;
}

/** Where the energy comes from, in whole percent that always sum to 100 (or are all 0). */
export function macroCalorieShares(carbs: number, fat: number, protein: number) {
  const energies = [carbs * 4, fat * 9, protein * 4];
  const total = energies.reduce((sum, energy) => sum + energy, 0);
  const exact = energies.map((energy) => (total > 0 ? (energy / total) * 100 : 0));
  const shares = exact.map(Math.floor);
  const missing = total > 0 ? 100 - shares.reduce((sum, share) => sum + share, 0) : 0;
  const cutOff = (index: number) => (exact[index] ?? 0) - (shares[index] ?? 0);
  const mostCutFirst = [0, 1, 2].sort((one, other) => cutOff(other) - cutOff(one) || one - other);
  for (const index of mostCutFirst.slice(0, missing)) shares[index] = (shares[index] ?? 0) + 1;
  const [carbsPercent = 0, fatPercent = 0, proteinPercent = 0] = shares;
  const [carbCalories = 0, fatCalories = 0, proteinCalories = 0] = energies;
  return { carbsPercent, fatPercent, proteinPercent, carbCalories, fatCalories, proteinCalories, total };
}

const BURN_PER_MINUTE = { running: 11.4, swimming: 13.3, cycling: 8.2, strength: 7.2 };

/** Minutes of exercise that burn the energy. */
export function burnMinutesForCalories(calories: unknown): typeof BURN_PER_MINUTE {
  const energy = positive(calories);
  const minutes = (rate: number) => (energy ? Math.max(1, roundTo(energy / rate)) : 0);
  const { running, swimming, cycling, strength } = BURN_PER_MINUTE;
  return {
    running: minutes(running),
    swimming: minutes(swimming),
    cycling: minutes(cycling),
    strength: minutes(strength),
  };
}

export const presetsForUnit = (unit: unknown): readonly number[] => UNITS[normalizeAmountUnit(unit)].presets;
export const stepForUnit = (unit: unknown): number => UNITS[normalizeAmountUnit(unit)].step;

/** One serving, in grams also for foods that come in pieces. */
export function defaultAmountForFood(food: Serving | null | undefined) {
  const quantity = roundTo(referenceServingGrams(food)) || 100;
  return { quantity, amount: String(quantity), unit: "g" as const };
}

export const isLikelyGramWeight = (amount: unknown, unit: unknown): boolean =>
  UNITS[normalizeAmountUnit(unit)].isGramWeight(numberOrZero(amount));

/**
 * The unit in which a stored amount was meant. "3 g" of a food that is served in 3 pieces is one such serving, saved
 * when the count was taken for a weight. So is any amount in the unit of that serving.
 */
export function intendedUnit(stored: StoredAmount | null | undefined, food?: Serving | null): string {
  const unit = typeof stored?.unit === "string" && stored.unit.trim() ? stored.unit : "g";
  const isServing =
    normalizeAmountUnit(unit) === "g" &&
    (positive(stored?.quantity) === positive(food?.servingSize) || isInOwnWord(unit, food));
  return (isServing && countedUnit(food)) || unit;
}

/** A stored amount in the unit in which it was meant. */
export function intendedAmount(stored: StoredAmount | null | undefined, food?: Serving | null): FoodAmount {
  const quantity = positive(stored?.quantity);
  return quantity
    ? { quantity, unit: normalizeAmountUnit(intendedUnit(stored, food)) }
    : { quantity: 0, unit: "g" };
}

/** A stored amount, where one too large for its unit counts as grams. For logged foods use `loggedFoodAmount`. */
export function resolveStoredFoodAmount(
  stored: StoredAmount | null | undefined,
  food?: Serving | null,
): FoodAmount {
  const { quantity, unit } = intendedAmount(stored, food);
  return { quantity, unit: isLikelyGramWeight(quantity, unit) ? "g" : unit };
}

export const formatAmountLabel = (amount: unknown, unit: string, label = unit): string =>
  `${roundTo(numberBlankAsZero(amount) ?? 0, 2)} ${label}`;

/**
 * The short name of a stored unit; an unknown unit is shown as it is. Created foods have the units "piece" and "plate".
 */
export const unitLabel = (unit: string, t: Translate): string =>
  textOr(
    t,
    `coach.nutrition.units.${unit === "piece" ? "pcs" : unit}`,
    textOr(t, `app.createFood.unit.${unit}`, unit),
  );

const PIECE_LABELS = ["egg", "slice", "bar", "serving"] as const;

/** The word for one piece of the food, below "coach.nutrition.units.". */
export function pieceLabelKey(food: Serving | null | undefined): (typeof PIECE_LABELS)[number] | "pcs" {
  const word = wordOf(food?.servingUnit).replace(/s$/, "");
  return PIECE_LABELS.find((label) => label === word) ?? "pcs";
}
