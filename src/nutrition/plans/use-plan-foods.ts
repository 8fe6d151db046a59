import { useRef, useState } from "react";
import { failureText } from "@/data/device/failure-text";
import { numberOrZero } from "@/domain/numbers";
import type { MealRow } from "@/domain/nutrition/plan-form";
import type { NutritionPlanView } from "@/domain/nutrition/plan-view";
import type { Food } from "@/domain/nutrition/records";
import { createdIdOf } from "@/hooks/core/created-id";
import { useAssignMealFood, useDeleteMealFood } from "@/hooks/nutrition/plan-foods";
import type { PickedFood } from "./picked-food";

interface PlanFoods {
  clientId: string;
  plan: NutritionPlanView;
  /** The message for errors that come without one from the server. */
  failedText: string;
}

type AssignedFood = Pick<PickedFood, "quantity" | "unit"> & { foodId: string; optimisticFood?: Food };

/** Adds, copies and removes the planned foods of a plan. */
export function usePlanFoods({ clientId, plan, failedText }: PlanFoods) {
  const assignment = useAssignMealFood({ clientId });
  const removal = useDeleteMealFood();
  const [error, setError] = useState("");
  const mealOf = (id: string) => plan.meals.find(({ localId }) => localId === id);

  const assign = (meal: MealRow, food: AssignedFood) =>
    assignment.mutateAsync({
      planId: plan.id,
      planMealId: meal.localId,
      dayType: meal.dayType,
      mealTiming: meal.mealTiming,
      mealName: meal.name,
      ...food,
      quantity: numberOrZero(food.quantity) || 100,
    });

  /** The ids written by incomplete additions, by meal and foods: a retry continues from there. */
  const incompleteAdditions = useRef(new Map<string, readonly string[]>());

  /** Adds the foods in sequence. After a failure the ones added so far stay, and the error's `undo` removes them. */
  const add = async (meal: MealRow | undefined, foods: readonly PickedFood[]) => {
    const additionKey = JSON.stringify([
      meal?.localId,
      foods.map(({ id, quantity, unit }) => [id, quantity, unit]),
    ]);
    const addedIds = [...(incompleteAdditions.current.get(additionKey) ?? [])];
    const undo = async () => {
      incompleteAdditions.current.delete(additionKey);
      for (const id of addedIds) await removal.mutateAsync(id);
    };
    setError("");
    try {
      // Another phone may have deleted the meal.
      if (!meal) throw new Error();
      for (const food of foods.slice(addedIds.length)) {
        const { id: foodId, quantity, unit } = food;
        const id = createdIdOf(await assign(meal, { foodId, quantity, unit, optimisticFood: food }));
        if (id) addedIds.push(id);
      }
      incompleteAdditions.current.delete(additionKey);
    } catch (failure) {
      incompleteAdditions.current.set(additionKey, addedIds);
      const reported = new Error(failureText(failure, failedText));
      throw Object.assign(reported, addedIds.length > 0 && { undo });
    }
    return addedIds.length > 0 ? undo : undefined;
  };

  const tryTo = async (write: () => Promise<unknown>) => {
    setError("");
    try {
      await write();
    } catch (failure) {
      setError(failureText(failure, failedText));
    }
  };

  const copy = async (sourceMealId: string, rowId: string, targetMealId: string) => {
    const food = mealOf(sourceMealId)?.foods.find(({ localId }) => localId === rowId);
    const target = mealOf(targetMealId);
    if (!food?.foodId || !target || sourceMealId === targetMealId) return;
    const { foodId, quantity, unit } = food;
    const optimisticFood = food.food ?? undefined;
    await tryTo(() => assign(target, { foodId, quantity: numberOrZero(quantity), unit, optimisticFood }));
  };

  const remove = async (rowId: string) => {
    if (!rowId || removal.isPending) return;
    for (const [additionKey, addedIds] of incompleteAdditions.current)
      if (addedIds.includes(rowId)) incompleteAdditions.current.delete(additionKey);
    await tryTo(() => removal.mutateAsync(rowId));
  };

  return { add, copy, remove, error, isWriting: assignment.isPending || removal.isPending };
}
