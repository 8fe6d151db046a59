import { clamp, numberBlankAsZero, numberOrZero } from "../numbers";
import { asArray } from "../replies";

/** The slots of a day in the order that screens show them. */
export const MEAL_SLOT_KEYS = [
  "breakfast",
  "lunch",
  "dinner",
  "meal4",
  "meal5",
  "meal6",
  "snack",
  "snack2",
  "snack3",
] as const;
export type MealSlotKey = (typeof MEAL_SLOT_KEYS)[number];

export const MEAL_TIMING_BY_KEY: Record<MealSlotKey, string> = {
  breakfast: "08:00",
  meal4: "10:30",
  snack2: "11:00",
  lunch: "13:00",
  meal5: "15:30",
  snack: "16:00",
  dinner: "19:00",
  meal6: "20:30",
  snack3: "21:30",
};

/** A meal of a plan, of a form or of a log. */
export interface MealLike {
  /** A slot, a clock time or another word. */
  mealTiming?: string | null;
  mealKey?: string | null;
  name?: string | null;
}

const lower = (value: unknown): string => (typeof value === "string" ? value.toLowerCase() : "");

const slotNamed = (text: string) => MEAL_SLOT_KEYS.find((slot) => slot === text.trim());

function slotNumbered(name: string): MealSlotKey | undefined {
  const meal = Number(/\bmeal\s*(\d+)\b/.exec(name)?.[1]);
  if (meal === 4) return "meal4";
  if (meal === 5) return "meal5";
  if (meal === 6) return "meal6";
  const snack = /\bsnack\s*(\d+)\b/.exec(name)?.[1];
  if (snack === undefined) return undefined;
  if (Number(snack) === 2) return "snack2";
  return Number(snack) === 3 ? "snack3" : "snack";
}

// The first match wins: "Nachmittagssnack" contains "mittag", and is taken for lunch.
const SLOT_WORDS: readonly (readonly [MealSlotKey, readonly string[]])[] = [
  ["breakfast", ["breakfast", "frühstück", "früh", "فطور"]],
  ["lunch", ["lunch", "mittag", "غداء"]],
  ["dinner", ["dinner", "abend", "عشاء"]],
  ["snack", ["snack", "وجبة خفيفة"]],
];

const LAST_HOURS: readonly (readonly [MealSlotKey, number])[] = [
  ["breakfast", 10],
  ["meal4", 12],
  ["lunch", 14],
  ["snack", 17],
  ["dinner", 20],
];

function slotAt(timing: string): MealSlotKey | undefined {
  const [hourText = "", ...rest] = timing.split(":");
  const hour = rest.length > 0 ? numberBlankAsZero(hourText) : null;
  if (hour === null) return undefined;
  return LAST_HOURS.find(([, end]) => hour < end)?.[0] ?? "snack3";
}

/** The slot of any meal: by its timing or key, then by its name, then by its clock time. */
export function resolveMealSlotKey(meal: MealLike | null | undefined): MealSlotKey {
  const timing = lower(meal?.mealTiming);
  const name = lower(meal?.name);
  return (
    slotNamed(timing) ??
    slotNamed(lower(meal?.mealKey)) ??
    slotNumbered(name) ??
    SLOT_WORDS.find(([, words]) => words.some((word) => name.includes(word)))?.[0] ??
    slotAt(timing) ??
    "snack"
  );
}

export const isSnackSlot = (slot: string): boolean => slot.startsWith("snack");

/** Whether food logged into one slot belongs to the other: all snacks of a day are treated as one slot. */
export const isSameSlot = (one: string, other: string): boolean =>
  one === other || (isSnackSlot(one) && isSnackSlot(other));

export function countMealsAndSnacks(meals: readonly MealLike[] | null | undefined) {
  const slots = asArray(meals).map(resolveMealSlotKey);
  const snacksPerDay = slots.filter(isSnackSlot).length;
  return { mealsPerDay: slots.length - snacksPerDay || 3, snacksPerDay };
}

/** One slot of a planned day. The shares of a day's energy sum to 1. */
export interface MealSlotDef {
  mealKey: MealSlotKey;
  label: string;
  share: number;
  timing: string;
}

type SlotShare = readonly [slot: MealSlotKey, label: string, share: number];

function mealShares(meals: number): readonly SlotShare[] {
  if (meals === 1) return [["dinner", "Dinner", 1]];
  if (meals === 2)
    return [
      ["breakfast", "Breakfast", 0.4],
      ["dinner", "Dinner", 0.6],
    ];
  const all: readonly SlotShare[] = [
    ["breakfast", "Breakfast", 0.25],
    ["lunch", "Lunch", 0.35],
    ["dinner", "Dinner", 0.3],
    ["meal4", "Meal 4", 0.1],
    ["meal5", "Meal 5", 0.1],
    ["meal6", "Meal 6", 0.1],
  ];
  return all.slice(0, meals);
}

const SNACK_SHARES: readonly SlotShare[] = [
  ["snack", "Snack", 0.1],
  ["snack2", "Snack", 0.1],
  ["snack3", "Snack", 0.1],
];

/** The number of meals and snacks, clamped to what a plan supports. */
export const plannedMealCounts = (mealsPerDay: unknown, snacksPerDay: unknown) => ({
  meals: clamp(Math.trunc(numberOrZero(mealsPerDay)) || 3, 1, 6),
  snacks: clamp(Math.trunc(numberOrZero(snacksPerDay)), 0, 3),
});

export function buildMealSlotDefs(mealsPerDay: unknown, snacksPerDay: unknown): MealSlotDef[] {
  const { meals, snacks } = plannedMealCounts(mealsPerDay, snacksPerDay);
  const slots = [...mealShares(meals), ...SNACK_SHARES.slice(0, snacks)];
  const sum = slots.reduce((total, [, , share]) => total + share, 0);
  return slots.map(([mealKey, label, share]) => ({
    mealKey,
    label,
    share: share / sum,
    timing: MEAL_TIMING_BY_KEY[mealKey],
  }));
}
