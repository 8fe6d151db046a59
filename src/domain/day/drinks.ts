import type { TextKey } from "@/i18n/translate";
import { enteredNumber, numberOrZero, roundTo } from "../numbers";
import type { Macros } from "../nutrition/records";
import { readDailyLogNotesObject } from "./day-notes";
import type { DrinkEntry, LifestyleMetrics } from "./records";

export type DrinkOption = "black" | "milk" | "whey" | "isolate" | "casein";

export interface HydrationDrink {
  id:
    | "water"
    | "sparkling"
    | "tea"
    | "coffee"
    | "zeroSoda"
    | "energyDrink"
    | "juice"
    | "milk"
    | "proteinShake"
    | "other";
  icon: "ph-drop" | "ph-coffee" | "ph-cup-soda" | "ph-lightning" | "ph-orange-slice" | "ph-milk";
  /** One serving, in millilitres. */
  defaultMl: number;
  step: number;
  /** Cups of caffeine in one serving. */
  caffeineCups: number;
  /** Variants, the usual one first. */
  options?: readonly DrinkOption[];
  /** Still read in logged entries, but no longer offered. */
  hidden?: boolean;
}

export type DrinkId = HydrationDrink["id"];

const WATER: HydrationDrink = { id: "water", icon: "ph-drop", defaultMl: 250, step: 50, caffeineCups: 0 };

// biome-ignore format: a table
export const HYDRATION_DRINKS: readonly HydrationDrink[] = [
  WATER,
  { id: "sparkling", icon: "ph-drop", defaultMl: 330, step: 50, caffeineCups: 0 },
  { id: "tea", icon: "ph-coffee", defaultMl: 250, step: 50, caffeineCups: 0.5 },
  { id: "coffee", icon: "ph-coffee", defaultMl: 200, step: 50, caffeineCups: 1, options: ["black", "milk"] },
  { id: "zeroSoda", icon: "ph-cup-soda", defaultMl: 330, step: 50, caffeineCups: 0.5 },
  { id: "energyDrink", icon: "ph-lightning", defaultMl: 250, step: 50, caffeineCups: 1 },
  { id: "juice", icon: "ph-orange-slice", defaultMl: 200, step: 50, caffeineCups: 0 },
  { id: "milk", icon: "ph-milk", defaultMl: 200, step: 50, caffeineCups: 0 },
  { id: "proteinShake", icon: "ph-milk", defaultMl: 300, step: 50, caffeineCups: 0, options: ["whey", "isolate", "casein"] },
  { id: "other", icon: "ph-cup-soda", defaultMl: 250, step: 50, caffeineCups: 0 },
];

export const HYDRATION_DRINK_OPTIONS: readonly HydrationDrink[] = HYDRATION_DRINKS.filter(
  ({ hidden }) => !hidden,
);

export const DEFAULT_DRINK_ID = WATER.id;

/** A drink that this version doesn't know counts as water. */
export const hydrationDrink = (id: unknown): HydrationDrink =>
  HYDRATION_DRINKS.find((drink) => drink.id === id) ?? WATER;

export const drinkLabelKey = (id: DrinkId): TextKey => `app.dialog.logCount.drinks.${id}`;
export const drinkOptionLabelKey = (option: DrinkOption): TextKey =>
  `app.dialog.logCount.drinkOptions.${option}`;
export const defaultDrinkOption = (id: unknown): DrinkOption | null =>
  hydrationDrink(id).options?.[0] ?? null;

export const mlToLiters = (ml: unknown): number => roundTo(numberOrZero(ml) / 1000, 3);

/** The drinks as stored, oldest first, including the negative entries that undo an earlier one. */
export function readDrinksFromNotes(notes: unknown): DrinkEntry[] {
  const { drinks } = readDailyLogNotesObject(notes);
  return Array.isArray(drinks) ? drinks : [];
}

/** What was drunk of each kind, the most first. */
export function summarizeDrinks(notes: unknown): { id: DrinkId; liters: number }[] {
  const sums = new Map<DrinkId, number>();
  for (const entry of readDrinksFromNotes(notes)) {
    const { id } = hydrationDrink(entry?.id);
    const liters = numberOrZero(entry?.liters);
    if (liters !== 0) sums.set(id, roundTo((sums.get(id) ?? 0) + liters, 3));
  }
  return [...sums]
    .map(([id, liters]) => ({ id, liters }))
    .filter(({ liters }) => liters > 0)
    .sort((a, b) => b.liters - a.liters);
}

export const drinksTotalLiters = (notes: unknown): number =>
  roundTo(
    summarizeDrinks(notes).reduce((total, { liters }) => total + liters, 0),
    3,
  );

/** Cups of caffeine in an amount of a drink. */
export function caffeineForEntry(id: unknown, liters: unknown): number {
  const { caffeineCups, defaultMl } = hydrationDrink(id);
  return roundTo(((numberOrZero(liters) * 1000) / defaultMl) * caffeineCups, 2);
}

/** The cups that a logged drink has added to the day; for older entries computed from the amount. */
export const cupsOfDrink = (entry: DrinkEntry | null): number =>
  enteredNumber(entry?.cups) ?? caffeineForEntry(entry?.id, entry?.liters);

/** A day's water: as logged, else what its drinks come to, else what the phone's health platform has counted. */
export const hydrationLiters = (day: LifestyleMetrics | null | undefined, healthLiters?: unknown): number =>
  numberOrZero(day?.waterLiters) || drinksTotalLiters(day?.notes) || numberOrZero(healthLiters);

export interface DrinkEntryRow {
  key: string;
  /** The entry's place in the stored list. */
  index: number;
  id: DrinkId;
  liters: number;
  option: DrinkOption | null;
  /** Cups of caffeine that the day loses if the drink is removed. */
  cups: number;
  loggedAt: string | null;
}

function rowOf(entry: DrinkEntry | null, index: number): DrinkEntryRow {
  const { id, options } = hydrationDrink(entry?.id);
  const liters = numberOrZero(entry?.liters);
  return {
    key: `${entry?.loggedAt ?? ""}#${index}`,
    index,
    id,
    liters,
    option: options?.find((option) => option === entry?.option) ?? null,
    cups: cupsOfDrink(entry),
    loggedAt: entry?.loggedAt ?? null,
  };
}

/** A day's drinks for display and editing, newest first, without those that were undone. */
export function drinkEntryRows(notes: unknown): DrinkEntryRow[] {
  const rows: DrinkEntryRow[] = [];
  for (const row of readDrinksFromNotes(notes).map(rowOf)) {
    if (row.liters > 0) rows.push(row);
    if (row.liters >= 0) continue;
    const undone = rows.findLastIndex(
      ({ id, loggedAt, liters }) => id === row.id && loggedAt === row.loggedAt && liters === -row.liters,
    );
    if (undone >= 0) rows.splice(undone, 1);
  }
  return rows.reverse();
}

export const PROTEIN_SCOOP_GRAMS = 30;
export const MAXIMUM_PROTEIN_SCOOPS = 4;

const WHEY: Macros = { calories: 120, protein: 24, carbs: 3, fat: 1.5 };

const MACROS_PER_SCOOP: Readonly<Record<string, Macros>> = {
  whey: WHEY,
  isolate: { calories: 110, protein: 25, carbs: 1, fat: 0.5 },
  casein: { calories: 120, protein: 24, carbs: 3, fat: 1 },
};

/** The typical macros of a shake, by powder and number of scoops. */
export function typicalProteinShakeMacros(powder: string | null | undefined, scoops: unknown): Macros {
  const scoop = MACROS_PER_SCOOP[powder ?? ""] ?? WHEY;
  const count = Math.max(1, numberOrZero(scoops));
  return {
    calories: roundTo(scoop.calories * count),
    protein: roundTo(scoop.protein * count, 1),
    carbs: roundTo(scoop.carbs * count, 1),
    fat: roundTo(scoop.fat * count, 1),
  };
}
