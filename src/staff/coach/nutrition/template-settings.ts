import {
  type CalculatorForm,
  createFormFromTemplate,
  encodeCalculatorMeta,
  parseCalculatorMeta,
} from "@/domain/nutrition/calculator-form";
import { plannedMealCounts } from "@/domain/nutrition/meal-slots";
import {
  buildWeekMealsFromCreate,
  type MealRow,
  mergeFoodsOntoWeekMeals,
  type NutritionForm,
  type NutritionPlanPayload,
  nutritionFormToPayload,
} from "@/domain/nutrition/plan-form";
import type { Translate } from "@/i18n/translate";

const WEEK = { durationWeeks: "4", daysPerWeek: "7" };

/** A week of empty meals. */
export const newTemplate = (form: CalculatorForm, t: Translate): NutritionPlanPayload =>
  nutritionFormToPayload({
    ...WEEK,
    name: form.name,
    description: encodeCalculatorMeta(form),
    meals: buildWeekMealsFromCreate(form, t).meals,
  });

const BODY = ["weightKg", "heightCm", "ageYears", "gender", "activityLevel", "goal"] as const;

const TARGETS = ["targetCalories", "targetProtein", "targetCarbs", "targetFat"] as const;

const targetsOf = (meal: MealRow, divisor = 1) =>
  Object.fromEntries(
    TARGETS.map((field) => [
      field,
      divisor === 1 ? meal[field] : String(Math.round(Number(meal[field]) / divisor)),
    ]),
  ) as Pick<MealRow, (typeof TARGETS)[number]>;

const isSameSlot = (one: MealRow, other: MealRow) =>
  one.mealKey === other.mealKey && one.dayType === other.dayType;

/** The meals as they are, with the new week's targets. Meals that share a slot share what is meant for it. */
const withTargets = (meals: readonly MealRow[], week: readonly MealRow[]): MealRow[] =>
  meals.map((meal) => {
    const slot = week.find(({ mealKey }) => mealKey === meal.mealKey);
    const sharing = meals.filter((other) => isSameSlot(other, meal)).length;
    return slot ? { ...meal, ...targetsOf(slot, sharing) } : meal;
  });

/** A new week with the foods, and where they are still right the targets, of the old one. */
const rebuilt = (meals: readonly MealRow[], week: readonly MealRow[], areTargetsKnown: boolean): MealRow[] =>
  mergeFoodsOntoWeekMeals(week, meals).map((meal) => {
    const old = areTargetsKnown ? undefined : meals.find((other) => isSameSlot(other, meal));
    return old ? { ...meal, ...targetsOf(old) } : meal;
  });

/** What the form of a template's settings changes in it: no more than was typed. */
export const withSettings =
  (typed: CalculatorForm, t: Translate) =>
  (template: NutritionForm): NutritionForm => {
    const before = createFormFromTemplate(template);
    const counts = plannedMealCounts(typed.mealsPerDay, typed.snacksPerDay);
    const countsBefore = plannedMealCounts(before.mealsPerDay, before.snacksPerDay);
    const hasNewCounts = counts.meals !== countsBefore.meals || counts.snacks !== countsBefore.snacks;
    const hasNewBody = BODY.some((field) => typed[field] !== before[field]);
    const named = { ...template, name: typed.name.trim() };
    if (!hasNewCounts && !hasNewBody) return named;

    const { meals: week, targets } = buildWeekMealsFromCreate(typed, t);
    const areTargetsKnown = targets.kcal > 0;
    const kept = areTargetsKnown ? withTargets(template.meals, week) : template.meals;
    return {
      ...named,
      ...(hasNewCounts && WEEK),
      description: encodeCalculatorMeta(typed, parseCalculatorMeta(template.description).text),
      meals: hasNewCounts ? rebuilt(template.meals, week, areTargetsKnown) : kept,
    };
  };
