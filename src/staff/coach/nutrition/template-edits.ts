import { nextLocalId } from "@/domain/local-id";
import { foodInGrams } from "@/domain/nutrition/food-amounts";
import { emptyMealFood, type FoodRow, type NutritionForm } from "@/domain/nutrition/plan-form";
import type { WeekDayType } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import type { PickedFood } from "@/nutrition/plans/picked-food";

export const plannedRow = (food: PickedFood, language: string): FoodRow =>
  emptyMealFood({
    foodId: food.id,
    foodName: localizedName(food.name, language),
    quantity: String(food.quantity),
    unit: food.unit,
    ...foodInGrams(food),
    imageUrl: food.imageUrl ?? "",
    food,
  });

const inFoods = (form: NutritionForm, mealId: string, change: (foods: FoodRow[]) => FoodRow[]) => ({
  ...form,
  meals: form.meals.map((meal) => (meal.localId === mealId ? { ...meal, foods: change(meal.foods) } : meal)),
});

export const withFoods =
  (mealId: string, added: readonly FoodRow[]) =>
  (form: NutritionForm): NutritionForm =>
    inFoods(form, mealId, (foods) => [...foods, ...added]);

export const withoutFoods =
  (mealId: string, ids: readonly string[]) =>
  (form: NutritionForm): NutritionForm =>
    inFoods(form, mealId, (foods) => foods.filter(({ localId }) => !ids.includes(localId)));

/**
 * Copies rows. Reapplying the change gives the copies the same ids: it may be repeated on what another window has
 * stored.
 */
function copier() {
  const copy = nextLocalId("copy");
  return <Row extends { localId: string }>(row: Row): Row => ({
    ...row,
    localId: `${copy} of ${row.localId}`,
  });
}

export const withCopiedFood = (sourceMealId: string, foodId: string, targetMealId: string) => {
  const copyOf = copier();
  return (form: NutritionForm): NutritionForm => {
    const food = form.meals
      .find(({ localId }) => localId === sourceMealId)
      ?.foods.find(({ localId }) => localId === foodId);
    return food ? withFoods(targetMealId, [copyOf(food)])(form) : form;
  };
};

export const hasOwnMeals = ({ meals }: NutritionForm, day: WeekDayType): boolean =>
  meals.some(({ dayType }) => dayType === day);

/** Replaces the target day's own meals by copies. Meals for every day are neither copied nor replaced. */
export const withCopiedDay = (source: WeekDayType, target: WeekDayType) => {
  const copyOf = copier();
  return (form: NutritionForm): NutritionForm => {
    const copies = form.meals
      .filter(({ dayType }) => dayType === source)
      .map((meal) => ({ ...copyOf(meal), dayType: target, foods: meal.foods.map(copyOf) }));
    return { ...form, meals: [...form.meals.filter(({ dayType }) => dayType !== target), ...copies] };
  };
};
