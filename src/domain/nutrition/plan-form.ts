import type { TextKey, Translate } from "@/i18n/translate";
import type { AllFields } from "../all-fields";
import { nextLocalId } from "../local-id";
import { numberBlankAsZero, numberOrZero, roundTo } from "../numbers";
import { asArray, localizedName } from "../replies";
import { type CalculatorForm, fieldText, previewTargets } from "./calculator-form";
import { foodInGrams, intendedUnit } from "./food-amounts";
import { buildMealSlotDefs, isSnackSlot, type MealSlotKey, resolveMealSlotKey } from "./meal-slots";
import { WEEK_DAY_TYPES } from "./plan-week";
import type { Food, Macros, NutritionPlan, PlanMeal, PlanMealFood } from "./records";

/**
 * A planned food in the editor, with the library food's values per serving of `servingSize` grams. Fill these
 * from `foodInGrams`, since the row keeps no serving unit.
 */
export interface FoodRow extends Macros {
  localId: string;
  /** Empty while no food is chosen. */
  foodId: string;
  foodName: string;
  quantity: string;
  unit: string;
  servingSize: number;
  imageUrl: string;
  /** The library's record, which has the serving unit. */
  food?: Food | null;
  /** The server has not confirmed it yet. */
  pending?: boolean;
}

export interface MealRow {
  localId: string;
  name: string;
  dayType: string;
  /** A clock time or a meal slot. */
  mealTiming: string;
  /** For matching and display; it is never sent. */
  mealKey: string;
  targetCalories: string;
  targetProtein: string;
  targetCarbs: string;
  targetFat: string;
  notes: string;
  foods: FoodRow[];
}

/** A nutrition plan or template while it is edited. */
export interface NutritionForm {
  id?: string;
  name: string;
  /** May hold the calculator's inputs too: read it with `parseCalculatorMeta`. */
  description: string;
  durationWeeks: string;
  daysPerWeek: string;
  meals: MealRow[];
}

export const emptyMeal = (fields: Partial<MealRow> = {}): MealRow => ({
  localId: nextLocalId("meal"),
  name: "",
  dayType: "monday",
  mealTiming: "08:00",
  mealKey: "breakfast",
  targetCalories: "",
  targetProtein: "",
  targetCarbs: "",
  targetFat: "",
  notes: "",
  foods: [],
  ...fields,
});

export const emptyMealFood = (fields: Partial<FoodRow> = {}): FoodRow => ({
  localId: nextLocalId("food"),
  foodId: "",
  foodName: "",
  quantity: "100",
  unit: "g",
  calories: 0,
  protein: 0,
  carbs: 0,
  fat: 0,
  servingSize: 100,
  imageUrl: "",
  ...fields,
});

const MEAL_LABELS = new Map<MealSlotKey, TextKey>([
  ["breakfast", "coach.nutrition.defaultBreakfast"],
  ["lunch", "coach.nutrition.defaultLunch"],
  ["dinner", "coach.nutrition.defaultDinner"],
]);

/** The default name of a meal in a slot. */
export function defaultMealName(slot: MealSlotKey, t: Translate): string {
  if (isSnackSlot(slot)) return t("coach.nutrition.defaultSnack");
  const key = MEAL_LABELS.get(slot);
  return key ? t(key) : t("coach.nutrition.defaultMealNumber", { number: slot.slice("meal".length) });
}

/** A week of empty meals, each with its slot's share of the calculated targets. */
export function buildWeekMealsFromCreate(form: CalculatorForm, t: Translate) {
  const targets = previewTargets(form);
  const slots = buildMealSlotDefs(form.mealsPerDay, form.snacksPerDay).map(({ mealKey, share }) => ({
    name: defaultMealName(mealKey, t),
    mealKey,
    mealTiming: mealKey,
    targetCalories: String(roundTo(targets.kcal * share)),
    targetProtein: String(roundTo(targets.protein * share)),
    targetCarbs: String(roundTo(targets.carbs * share)),
    targetFat: String(roundTo(targets.fat * share)),
  }));
  const meals = WEEK_DAY_TYPES.flatMap((dayType) => slots.map((slot) => emptyMeal({ ...slot, dayType })));
  return { meals, targets };
}

/**
 * Copies the foods of the old week to a newly calculated one: those of the same slot and day, else those of the same
 * slot for every day.
 */
export function mergeFoodsOntoWeekMeals(
  newMeals: readonly MealRow[],
  oldMeals: readonly MealRow[],
): MealRow[] {
  const filled = oldMeals.filter(({ foods }) => foods.length > 0);
  return newMeals.map((meal) => {
    const sameSlot = filled.filter(
      ({ mealKey, mealTiming }) => mealKey === meal.mealKey || mealTiming === meal.mealTiming,
    );
    const old =
      sameSlot.find(({ dayType }) => dayType === meal.dayType) ??
      sameSlot.find(({ dayType }) => dayType === "everyday");
    if (!old) return meal;
    return { ...meal, foods: old.foods.map((food) => ({ ...food, localId: nextLocalId("food") })) };
  });
}

function foodRowOf(planned: PlanMealFood, language: string): FoodRow {
  const { food } = planned;
  const unit = planned.unit || food?.servingUnit || "g";
  return {
    localId: planned.id || planned.localId || nextLocalId("food"),
    foodId: planned.foodId || food?.id || "",
    foodName: localizedName(food?.name, language),
    quantity: fieldText(planned.quantity, "100"),
    unit: intendedUnit({ quantity: planned.quantity, unit }, food),
    ...foodInGrams(food),
    imageUrl: food?.imageUrl || "",
    food,
    ...(planned.pending && { pending: true }),
  };
}

export const mealRowOf = (meal: PlanMeal, language: string): MealRow => ({
  localId: meal.id || meal.localId || nextLocalId("meal"),
  name: fieldText(meal.name),
  dayType: meal.dayType || "everyday",
  mealTiming: meal.mealTiming || "08:00",
  mealKey: resolveMealSlotKey(meal),
  targetCalories: fieldText(meal.targetCalories),
  targetProtein: fieldText(meal.targetProtein),
  targetCarbs: fieldText(meal.targetCarbs),
  targetFat: fieldText(meal.targetFat),
  notes: fieldText(meal.notes),
  foods: asArray(meal.foods)
    .filter(Boolean)
    .map((food) => foodRowOf(food, language)),
});

export function templateToNutritionForm(
  template: NutritionPlan | null | undefined,
  language: string,
): NutritionForm | null {
  if (!template) return null;
  return {
    id: template.id,
    name: localizedName(template.name, language),
    description: template.description || "",
    durationWeeks: fieldText(template.durationWeeks, "4"),
    daysPerWeek: fieldText(template.daysPerWeek, "7"),
    meals: asArray(template.meals)
      .filter(Boolean)
      .map((meal) => mealRowOf(meal, language)),
  };
}

// A text that is no number is sent as null.
const sentNumber = (text: string, empty = 0): number | null =>
  text.trim() === "" ? empty : numberBlankAsZero(text);

/** Fields that aren't sent. The server takes the food's values from `foodId`. */
type OfFood = "id" | "localId" | "food" | "pending" | keyof Macros;

/** The body that saves a plan or template. Meals without a name and rows without a food are left out. */
export const nutritionFormToPayload = (form: NutritionForm) => ({
  name: form.name.trim(),
  category: "nutrition" as const,
  description: form.description ?? null,
  durationWeeks: sentNumber(form.durationWeeks ?? "", 4),
  daysPerWeek: sentNumber(form.daysPerWeek ?? "", 7),
  meals: form.meals
    .filter(({ name }) => name.trim())
    .map(
      (meal): AllFields<PlanMeal, "id" | "localId" | "mealKey"> => ({
        name: meal.name.trim(),
        dayType: meal.dayType || "everyday",
        mealTiming: meal.mealTiming || "08:00",
        targetCalories: sentNumber(meal.targetCalories),
        targetProtein: sentNumber(meal.targetProtein),
        targetCarbs: sentNumber(meal.targetCarbs),
        targetFat: sentNumber(meal.targetFat),
        notes: meal.notes.trim() || null,
        foods: meal.foods
          .filter(({ foodId }) => foodId)
          .map(
            ({ foodId, quantity, unit }): AllFields<PlanMealFood, OfFood> => ({
              foodId,
              quantity: numberOrZero(quantity) || 1,
              unit: unit || "g",
            }),
          ),
      }),
    ),
});

export type NutritionPlanPayload = ReturnType<typeof nutritionFormToPayload>;
