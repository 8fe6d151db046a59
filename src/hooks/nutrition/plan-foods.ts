import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { numberOrZero } from "@/domain/numbers";
import type { Food, NutritionPlan, PlanMeal, PlanMealFood } from "@/domain/nutrition/records";
import { asArray } from "@/domain/replies";
import { inList } from "@/sync/cache/in-reply";
import { REFRESH } from "@/sync/cache/refresh";
import { createdIdOf } from "../core/created-id";
import { byId, type WithId } from "../core/with-id";
import { useOptimisticWrite, type WriteOptions } from "../core/write";
import { mealsIn, plansOf } from "./plans";

// The foods in the meals of a plan.

interface Assignment {
  planId: string;
  foodId?: string;
  quantity?: number;
  unit?: string;
  planMealId?: string;
  dayType?: string;
  mealTiming?: string;
  mealName?: string;
  /** Only for the optimistic update. */
  optimisticFood?: Food;
}

const isCalled = (record: { id?: string; localId?: string }, id: string | undefined): boolean =>
  id === undefined || record.id === id || record.localId === id;

/** Changes the foods of the meals named; without a plan or a meal, those of all. */
const inFoods = (
  { planId, planMealId }: { planId?: string; planMealId?: string },
  change: (foods: PlanMealFood[]) => PlanMealFood[],
) =>
  inList((all: NutritionPlan[]) =>
    all.map((plan) => {
      if (!isCalled(plan, planId) || !plan.meals) return plan;
      const meals = plan.meals.map(
        (meal): PlanMeal =>
          isCalled(meal, planMealId) ? { ...meal, foods: change(meal.foods ?? []) } : meal,
      );
      return { ...plan, meals };
    }),
  );

const pendingFood = (
  { foodId, quantity, unit, optimisticFood: food }: Assignment,
  before: number,
): PlanMealFood => ({
  localId: `pending-${foodId}-${before}`,
  foodId,
  quantity,
  unit,
  calories: numberOrZero(food?.calories),
  protein: numberOrZero(food?.protein),
  carbs: numberOrZero(food?.carbs),
  fat: numberOrZero(food?.fat),
  food,
  pending: true,
});

const foodsIn =
  ({ planId, planMealId }: Assignment) =>
  (all: NutritionPlan[]) =>
    mealsIn(planId)(all).flatMap((meal) => (isCalled(meal, planMealId) ? asArray(meal.foods) : []));

interface AssignOptions extends WriteOptions<Assignment> {
  /** The plan's client. If given, a retry after a lost response doesn't add the food twice. */
  clientId?: string;
}

export const useAssignMealFood = ({ clientId, ...options }: AssignOptions = {}) =>
  useOptimisticWrite(
    {
      dedupe: clientId
        ? {
            list: (assignment) => plansOf(clientId, "food", foodsIn(assignment)),
            same: ({ foodId, quantity, unit }: PlanMealFood, sent) =>
              foodId === sent.foodId && Number(quantity) === sent.quantity && unit === sent.unit,
          }
        : undefined,
      patch: (cache, assignment: Assignment) => {
        if (!assignment.optimisticFood && !assignment.foodId) return;
        const added = (foods: PlanMealFood[]) => [...foods, pendingFood(assignment, foods.length)];
        cache.update(queryKeys.plansActiveAll, inFoods(assignment, added));
      },
      saved: (cache, answer, assignment) => {
        // With its id, the food can be ticked before the plan has been refetched.
        const id = createdIdOf(answer) ?? undefined;
        const stored = (foods: PlanMealFood[]) => foods.map((food) => (food.id ? food : { ...food, id }));
        cache.update(queryKeys.plansActiveAll, inFoods(assignment, stored));
      },
      write: ({ optimisticFood: _, ...assignment }) => plans.mealAssign(assignment),
      refresh: REFRESH.plans,
    },
    options,
  );

// Ready for use: no screen needs it yet.
export const useUpdateMealFood = (options?: WriteOptions<WithId>) =>
  useOptimisticWrite(
    {
      patch: (cache, { id, ...fields }: WithId) => {
        const changed = (foods: PlanMealFood[]) =>
          foods.map((food) => (isCalled(food, id) ? { ...food, ...fields } : food));
        cache.update(queryKeys.plansActiveAll, inFoods({}, changed));
      },
      write: byId(plans.updateMealFood),
      refresh: REFRESH.plans,
    },
    options,
  );

export const useDeleteMealFood = (options?: WriteOptions<string>) =>
  useOptimisticWrite(
    {
      patch: (cache, id: string) =>
        cache.update(
          queryKeys.plansActiveAll,
          inFoods({}, (foods) => foods.filter((food) => !isCalled(food, id))),
        ),
      write: (id) => plans.deleteMealFood(id),
      refresh: REFRESH.plans,
    },
    options,
  );
