import { roundTo } from "@/domain/numbers";
import {
  type CalculatorForm,
  createFormFromTemplate,
  encodeCalculatorMeta,
  parseCalculatorMeta,
  previewTargets,
} from "@/domain/nutrition/calculator-form";
import { buildMealSlotDefs, plannedMealCounts } from "@/domain/nutrition/meal-slots";
import {
  buildWeekMealsFromCreate,
  type MealRow,
  mergeFoodsOntoWeekMeals,
  type NutritionForm,
  type NutritionPlanPayload,
  nutritionFormToPayload,
} from "@/domain/nutrition/plan-form";
import { mealsForDay, WEEK_DAY_TYPES } from "@/domain/nutrition/plan-week";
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

const targetsOf = ({ targetCalories, targetProtein, targetCarbs, targetFat }: MealRow) => ({
  targetCalories,
  targetProtein,
  targetCarbs,
  targetFat,
});

const ALL_SLOTS = buildMealSlotDefs(6, 3);

/** The meals as they are, with each day's new targets spread over them by their slots. */
function withTargets(meals: readonly MealRow[], form: CalculatorForm): MealRow[] {
  const { kcal, protein, carbs, fat } = previewTargets(form);
  const slots = [...buildMealSlotDefs(form.mealsPerDay, form.snacksPerDay), ...ALL_SLOTS];
  const weightOf = (meal: MealRow) => slots.find(({ mealKey }) => mealKey === meal.mealKey)?.share ?? 0;
  return meals.map((meal) => {
    const day = WEEK_DAY_TYPES.find((one) => one === meal.dayType) ?? "monday";
    const ofDay = mealsForDay(meals, day).reduce((sum, one) => sum + weightOf(one), 0);
    const part = (target: number) => String(roundTo((target * weightOf(meal)) / ofDay));
    return {
      ...meal,
      targetCalories: part(kcal),
      targetProtein: part(protein),
      targetCarbs: part(carbs),
      targetFat: part(fat),
    };
  });
}

/** A new week with the foods of the old one, and without body data its targets too. */
function rebuilt(meals: readonly MealRow[], form: CalculatorForm, t: Translate): MealRow[] {
  const { meals: week, targets } = buildWeekMealsFromCreate(form, t);
  return mergeFoodsOntoWeekMeals(week, meals).map((meal) => {
    const old = meals.find(
      ({ mealKey, dayType }) =>
        mealKey === meal.mealKey && (dayType === meal.dayType || dayType === "everyday"),
    );
    return old && targets.kcal === 0 ? { ...meal, ...targetsOf(old) } : meal;
  });
}

/** Applies the form of a template's settings, and changes only what was edited there. */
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

    const kept = previewTargets(typed).kcal > 0 ? withTargets(template.meals, typed) : template.meals;
    return {
      ...named,
      ...(hasNewCounts && WEEK),
      description: encodeCalculatorMeta(typed, parseCalculatorMeta(template.description).text),
      meals: hasNewCounts ? rebuilt(template.meals, typed, t) : kept,
    };
  };
