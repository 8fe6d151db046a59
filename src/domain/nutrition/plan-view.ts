import { twoDigits } from "../numbers";
import { asArray, localizedName } from "../replies";
import { MEAL_TIMING_BY_KEY, type MealLike, resolveMealSlotKey } from "./meal-slots";
import { type MealRow, mealRowOf } from "./plan-form";
import { minutesOfClock } from "./planned-meals";
import type { NutritionPlan } from "./records";

/** A plan as its editor shows it. The `localId` of its meals and foods is the server's id. */
export interface NutritionPlanView {
  id: string;
  name: string;
  status: string;
  startDate: string | null;
  endDate: string | null;
  notes: string;
  meals: MealRow[];
}

export function activePlanToNutritionView(
  plan: NutritionPlan | null | undefined,
  language: string,
): NutritionPlanView | null {
  if (!plan) return null;
  return {
    id: plan.id || "",
    name: localizedName(plan.name, language),
    status: plan.status || "active",
    startDate: plan.startDate || null,
    endDate: plan.endDate || null,
    notes: plan.notes || "",
    meals: asArray(plan.meals)
      .filter(Boolean)
      .map((meal) => mealRowOf(meal, language)),
  };
}

/** The suggested names of a new meal; their texts are below "coach.nutrition.editor.mealTypes.". */
export const MEAL_TYPE_IDS = [
  "breakfast",
  "lunch",
  "dinner",
  "snack",
  "preWorkout",
  "postWorkout",
  "suhoor",
  "iftar",
] as const;

const LATEST_MINUTES = 23 * 60;

/** The clock time of a meal that is added after another: an hour later, at 23:00 at the latest. */
export function nextMealTiming(after: MealLike | null | undefined): string {
  const timing = String(after?.mealTiming ?? "").trim();
  const clock = /^\d{1,2}:\d{2}$/.test(timing) ? timing : MEAL_TIMING_BY_KEY[resolveMealSlotKey(after)];
  const minutes = Math.min(minutesOfClock(clock) + 60, LATEST_MINUTES);
  return `${twoDigits(Math.floor(minutes / 60))}:${twoDigits(minutes % 60)}`;
}

/** The clock time of a meal that joins a day: after its latest one, wherever that is listed. */
export const newMealTiming = (meals: readonly MealLike[]): string =>
  meals.map(nextMealTiming).sort().at(-1) ?? nextMealTiming(null);

const comparable = (name: string | null | undefined) => (name ?? "").trim().toLowerCase();

export const sameMealName = (one: string | null | undefined, other: string | null | undefined): boolean =>
  comparable(one) === comparable(other);

const isOnOneDay = (one: MealRow, other: MealRow): boolean =>
  [one.dayType, other.dayType].includes("everyday") || one.dayType === other.dayType;

/**
 * Finds the same meal on all days of a plan, at most one a day: by its name, and also by its time if a day has several
 * of that name. If another day still has several, it is ambiguous there and left out.
 */
export function mealOnAllDays(meal: MealRow, planMeals: readonly MealRow[]): MealRow[] {
  const isWithAnother = (one: MealRow, _: number, all: readonly MealRow[]) =>
    all.some((other) => other.localId !== one.localId && isOnOneDay(one, other));
  const namesakes = planMeals.filter(({ name }) => sameMealName(name, meal.name));
  if (!namesakes.some(isWithAnother)) return namesakes;
  return namesakes
    .filter(({ mealTiming }) => mealTiming === meal.mealTiming)
    .filter((one, ...rest) => one.localId === meal.localId || !isWithAnother(one, ...rest));
}
