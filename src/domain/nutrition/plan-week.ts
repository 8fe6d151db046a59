import { collatorFor } from "../formatters";
import { numberOrZero, roundTo } from "../numbers";
import type { Numeric } from "../records";
import { asArray } from "../replies";
import { intendedAmount, multiplyMacros, scaleFoodMacros } from "./food-amounts";
import { sumMacros } from "./macros";
import type { DayType, Food, MacroFields, Macros, NutritionPlan, WeekDayType } from "./records";

export const WEEK_DAY_TYPES: readonly WeekDayType[] = [
  "monday",
  "tuesday",
  "wednesday",
  "thursday",
  "friday",
  "saturday",
  "sunday",
];

/** A food of a planned meal, with the library's values per serving in the row itself. */
interface PlateFood extends MacroFields, Pick<Food, "servingSize" | "servingUnit" | "sourceType"> {
  quantity?: Numeric;
  unit?: string | null;
}

interface DayMeal {
  dayType?: string | null;
  mealTiming?: string | null;
}

interface MealTargets {
  targetCalories?: Numeric;
  targetProtein?: Numeric;
  targetCarbs?: Numeric;
  targetFat?: Numeric;
}

interface MealFoods {
  foods?: readonly PlateFood[] | null;
}

type List<T> = readonly T[] | null | undefined;

const dayTypeOf = (meal: DayMeal): string => meal?.dayType || "everyday";
const isOn = (day: DayType) => (meal: DayMeal) => dayTypeOf(meal) === day || dayTypeOf(meal) === "everyday";

export function foodLoggedMacros(food: PlateFood): Macros {
  const { quantity, unit } = intendedAmount(food, food);
  return multiplyMacros(food, scaleFoodMacros(food, quantity, unit).scale);
}

export const mealTargetMacros = (meal: MealTargets): Macros => ({
  calories: numberOrZero(meal?.targetCalories),
  protein: numberOrZero(meal?.targetProtein),
  carbs: numberOrZero(meal?.targetCarbs),
  fat: numberOrZero(meal?.targetFat),
});

export const mealLoggedMacros = (meal: MealFoods): Macros =>
  sumMacros(asArray(meal?.foods).map(foodLoggedMacros));

/** The meals of a day by clock time. For meals whose timing is a slot, use `sortPlanMealsBySlot`. */
export function mealsForDay<Meal extends DayMeal>(meals: List<Meal>, day: DayType): Meal[] {
  const { compare } = collatorFor("en");
  return asArray(meals)
    .filter(isOn(day))
    .sort((one, other) => compare(one?.mealTiming || "", other?.mealTiming || ""));
}

export const firstDayWithMeals = (meals: List<DayMeal>): WeekDayType =>
  WEEK_DAY_TYPES.find((day) => asArray(meals).some(isOn(day))) ?? "monday";

/**
 * The days that a plan covers: those that have meals of their own, or the whole week if all meals are for every day.
 */
export function activeWeekDayTypes(meals: List<DayMeal>): readonly WeekDayType[] {
  const dayTypes = new Set(asArray(meals).map(dayTypeOf));
  const named = WEEK_DAY_TYPES.filter((day) => dayTypes.has(day));
  if (named.length > 0) return named;
  return dayTypes.has("everyday") ? WEEK_DAY_TYPES : [];
}

export const dayTargets = (meals: List<DayMeal & MealTargets>, day: DayType): Macros =>
  sumMacros(mealsForDay(meals, day).map(mealTargetMacros));

export const dayLogged = (meals: List<DayMeal & MealFoods>, day: DayType): Macros =>
  sumMacros(mealsForDay(meals, day).map(mealLoggedMacros));

/** A meal for every day counts once on each day that the plan covers. */
function weekSum<Meal extends DayMeal>(meals: List<Meal>, macrosOf: (meal: Meal) => Macros): Macros {
  const days: readonly string[] = activeWeekDayTypes(meals);
  const timesOf = (meal: Meal) => {
    if (dayTypeOf(meal) === "everyday") return days.length;
    return days.includes(dayTypeOf(meal)) ? 1 : 0;
  };
  return sumMacros(asArray(meals).map((meal) => multiplyMacros(macrosOf(meal), timesOf(meal))));
}

export const weekTargets = (meals: List<DayMeal & MealTargets>): Macros => weekSum(meals, mealTargetMacros);
export const weekLogged = (meals: List<DayMeal & MealFoods>): Macros => weekSum(meals, mealLoggedMacros);

type Template = Pick<NutritionPlan, "meals">;

/** The energy shown for a template in a list: Monday's targets, or without targets the energy of Monday's foods. */
export function templateListKcal(template: Template | null | undefined): number {
  const meals = asArray(template?.meals).filter(Boolean);
  const targets = dayTargets(meals, "monday").calories;
  if (targets > 0) return roundTo(targets);
  const withPlates = meals.map(({ dayType, mealTiming, foods }) => ({
    dayType,
    mealTiming,
    foods: asArray(foods)
      .filter(Boolean)
      .map((row) => ({
        ...(row.food ?? row),
        quantity: row.quantity,
        unit: row.unit || row.food?.servingUnit || "g",
      })),
  }));
  return roundTo(dayLogged(withPlates, "monday").calories);
}

/** The number of meals per day, as a list of templates shows it. */
export function templateMealCount(template: Template | null | undefined): number {
  const meals = asArray(template?.meals).filter(Boolean);
  const countOf = (day: DayType) => meals.filter((meal) => meal.dayType === day).length;
  return countOf("monday") || countOf("everyday") || meals.length;
}
