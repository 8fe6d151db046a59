import { failureText } from "@/data/device/failure-text";
import type { PlannedFoodStatus, PlannedMealEntry } from "@/domain/nutrition/planned-meals";
import type { MealLog } from "@/domain/nutrition/records";
import { foodsOfMealLog } from "@/domain/nutrition/solo-slots";
import { lastUndo } from "@/hooks/last-undo";
import { useChangeMeals } from "@/hooks/nutrition/eaten-meals";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { toast } from "@/ui/notices/toast";
import { loggedFoodPayload, plannedFoodPayload } from "../meal-requests";

const UNDO_MS = 7000;
const tellOfMeal = lastUndo();

// Meals whose remaining foods are being logged: a second tap would duplicate them.
const mealsBeingLogged = new Set<string>();

// Foods already tapped, until the optimistic update gives their row a new status.
const tappedFoods = new WeakSet<PlannedFoodStatus>();

/** Logs, skips and reopens a day's planned foods, with optimistic updates. */
export function usePlannedMealLogging({
  isoDate,
  mealLogs,
}: {
  isoDate: DayKey;
  mealLogs: readonly MealLog[];
}) {
  const { t, locale } = useI18n();
  const { mutateAsync: changeMeals } = useChangeMeals();

  /** The changes that remove a food's log, and log the other foods in it again. */
  const withoutLogOf = ({ mealLogId, logFood }: PlannedFoodStatus) => {
    const log = mealLogs.find(({ id }) => id === mealLogId);
    const others = log ? foodsOfMealLog(log, locale, t).filter((food) => food.logFood !== logFood) : [];
    return {
      add: others.map((food) => ({ payload: loggedFoodPayload(food) })),
      remove: mealLogId ? [mealLogId] : [],
    };
  };

  /** False if there was nothing to do, or if it failed, which is then reported. */
  const setFoodStatus = async (
    { mealKey }: PlannedMealEntry,
    food: PlannedFoodStatus,
    next: PlannedFoodStatus["status"],
  ): Promise<boolean> => {
    const { foodRow, status } = food;
    if (!foodRow.id || status === next || tappedFoods.has(food)) return false;
    tappedFoods.add(food);
    try {
      if (next === "accepted") {
        const payload = plannedFoodPayload(foodRow, mealKey, locale, t);
        await changeMeals({ date: isoDate, add: [{ payload, ticks: foodRow.id }] });
      } else {
        const outcome = next === "skipped" ? { skip: [foodRow.id] } : { reopen: [foodRow.id] };
        await changeMeals({ date: isoDate, ...withoutLogOf(food), ...outcome });
      }
      return true;
    } catch (error) {
      tappedFoods.delete(food);
      const isSkip = next === "skipped";
      toast.error(
        failureText(error, t(isSkip ? "app.day.plannedFoodSkipError" : "app.day.plannedFoodTakeError")),
      );
      return false;
    }
  };

  /** Logs the remaining foods of a meal, and offers an undo. */
  const logRemainingFoods = async ({ id, mealKey, foodStatuses }: PlannedMealEntry): Promise<boolean> => {
    const left = foodStatuses.filter(({ status, foodRow }) => status !== "accepted" && foodRow.id);
    if (left.length === 0 || mealsBeingLogged.has(id)) return false;
    mealsBeingLogged.add(id);
    const tellFailure = (error: unknown) =>
      toast.error(failureText(error, t("app.day.plannedFoodTakeError")));
    try {
      const logging = changeMeals({
        date: isoDate,
        add: left.map(({ foodRow }) => ({
          payload: plannedFoodPayload(foodRow, mealKey, locale, t),
          ticks: foodRow.id,
        })),
      });
      const idsOf = (status: PlannedFoodStatus["status"]) =>
        left.flatMap((food) => (food.status === status && food.foodRow.id ? [food.foodRow.id] : []));
      await tellOfMeal(logging, {
        takeBack: (remove) =>
          changeMeals({
            date: isoDate,
            remove,
            skip: idsOf("skipped"),
            reopen: idsOf("pending"),
          }).catch(tellFailure),
        tell: (_, onClick) =>
          toast.success(t("app.nutritionScreen.ateItAllDone"), {
            duration: UNDO_MS,
            action: { label: t("app.day.undo"), onClick },
          }),
      });
      return true;
    } catch (error) {
      tellFailure(error);
      return false;
    } finally {
      mealsBeingLogged.delete(id);
    }
  };

  return { setFoodStatus, logRemainingFoods };
}
