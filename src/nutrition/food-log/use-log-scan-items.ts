import { useRef, useState } from "react";
import { isLostConnection } from "@/data/device/failure-kinds";
import { getFoodsByIds, rememberRecentFood } from "@/data/device/food-cache";
import { roundTo } from "@/domain/numbers";
import { multiplyMacros } from "@/domain/nutrition/food-amounts";
import {
  findMatchingPlanMealFoodId,
  isOwnPlan,
  type MealSlotOption,
  nutritionPerHundredGrams,
} from "@/domain/nutrition/food-log";
import { dayTypeFromIso } from "@/domain/nutrition/plan-meals";
import type { AdherenceRecord, FoodScanItem, Macros, NutritionPlan } from "@/domain/records";
import { idOfNew } from "@/hooks/core/id-of-new";
import { isSavedOffline } from "@/hooks/core/outbox-row";
import { failureText } from "@/hooks/failure-text";
import { useCreateFood } from "@/hooks/nutrition/library";
import { useSetMealPlanAdherence } from "@/hooks/nutrition/nutrition";
import type { useAssignMealFood } from "@/hooks/nutrition/plans";
import { useI18n } from "@/i18n/provider";
import { type DayKey, today } from "@/platform/today";
import { toast } from "@/ui/notices/toast";

const WITH_INSIGHT_MS = 6000;

export interface ScanToLog {
  mealSlot?: MealSlotOption | null;
  mealTiming?: string;
  items: readonly FoodScanItem[];
  insightMessage?: string;
}

interface ScanFlow {
  plan: NutritionPlan | null;
  mealSlots: readonly MealSlotOption[];
  defaultSlot: string;
  mayLog: () => boolean;
  log: (day: DayKey, payload: object) => Promise<unknown>;
  assignMealFood: ReturnType<typeof useAssignMealFood>;
}

/** How far an item has come. The next try goes on from there. */
interface Progress {
  foodId?: string;
  /** Null when the plan has no such food, or wouldn't take it. */
  planMealFoodId?: string | null;
  answer?: unknown;
}

const gramsOf = ({ quantityGrams }: FoodScanItem): number => Math.max(0, Number(quantityGrams) || 0) || 100;

const scannedFood = (item: FoodScanItem): Macros & { servingSize: number; servingUnit: string } => ({
  ...nutritionPerHundredGrams(item.nutrition, gramsOf(item)),
  servingSize: 100,
  servingUnit: "g",
});

/** Puts a food at the head of the recent ones. What the scan says of it is kept only if nothing better is known. */
async function rememberScanned(item: FoodScanItem, id: string): Promise<void> {
  const [known] = await getFoodsByIds([id]);
  const { calories, protein, carbs, fat, ...serving } = scannedFood(item);
  await rememberRecentFood(
    known ?? {
      name: { en: item.name },
      ...item.matchedFood,
      id,
      calories: roundTo(calories, 1),
      protein: roundTo(protein, 1),
      carbs: roundTo(carbs, 1),
      fat: roundTo(fat, 1),
      ...serving,
    },
  );
}

/** Logs the items of an analysed meal one after another; a second try completes what a first one has begun. */
export function useLogScanItems({ plan, mealSlots, defaultSlot, mayLog, log, assignMealFood }: ScanFlow) {
  const { t } = useI18n();
  const { mutateAsync: createFood } = useCreateFood();
  const { mutateAsync: setAdherence } = useSetMealPlanAdherence();
  const begun = useRef(new Map<string, Progress>());
  const [loggedIds, setLoggedIds] = useState<readonly string[]>([]);

  const foodIdOf = async (item: FoodScanItem): Promise<string> => {
    if (item.matchedFood?.id) return item.matchedFood.id;
    const { category } = item;
    const food = await createFood({
      name: { en: item.name },
      ...scannedFood(item),
      ...(category && { category }),
    });
    if (!food?.id) throw new Error("Missing food id for scanned item");
    return food.id;
  };

  const logAll = async ({
    mealSlot,
    mealTiming,
    items,
    insightMessage = "",
  }: ScanToLog): Promise<boolean> => {
    if (!mayLog()) return false;
    const day = today();
    const slot =
      mealSlot ??
      mealSlots.find((one) => mealTiming && [one.mealKey, one.mealTiming].includes(mealTiming)) ??
      null;
    const slotKey = slot?.mealKey ?? (mealTiming || defaultSlot);
    const marks: AdherenceRecord[] = [];
    let planAnswers = plan !== null && (Boolean(slot?.canEditPlan) || isOwnPlan(plan));

    const intoPlan = async (item: FoodScanItem, foodId: string): Promise<string | null> => {
      try {
        const place = slot?.planMealId
          ? { planMealId: slot.planMealId }
          : { dayType: dayTypeFromIso(day), mealTiming: slotKey };
        const planId = slot?.planId ?? plan?.id ?? "";
        return idOfNew(
          await assignMealFood.mutateAsync({ planId, foodId, quantity: gramsOf(item), unit: "g", ...place }),
        );
      } catch (error) {
        // The meal counts all the same. A plan that nobody answers for isn't waited for again.
        if (isLostConnection(error)) planAnswers = false;
        return null;
      }
    };

    const logItem = async (item: FoodScanItem, progress: Progress): Promise<void> => {
      progress.foodId ??= await foodIdOf(item);
      const { foodId } = progress;
      await rememberScanned(item, foodId).catch(() => undefined);
      if (progress.planMealFoodId === undefined) {
        progress.planMealFoodId = planAnswers
          ? await intoPlan(item, foodId)
          : findMatchingPlanMealFoodId(plan, day, slotKey, foodId);
      }
      const { planMealFoodId } = progress;
      progress.answer = await log(day, {
        foodId,
        mealName: item.name,
        ...multiplyMacros(item.nutrition, 1),
        weight: item.quantityGrams,
        unit: "g",
        mealTiming: slotKey,
        ...(planMealFoodId && { planMealFoodId }),
      });
      const { localId } = item;
      if (localId) setLoggedIds((ids) => [...ids, localId]);
      if (planMealFoodId)
        marks.push({ planMealFoodId, status: "accepted", mealLogId: idOfNew(progress.answer) });
    };

    try {
      const answers: unknown[] = [];
      for (const item of items) {
        const progress = begun.current.get(item.localId ?? "") ?? {};
        if (item.localId) begun.current.set(item.localId, progress);
        if (progress.answer === undefined) await logItem(item, progress);
        answers.push(progress.answer);
      }
      const count = t("app.searchSheet.scan.loggedDescription", { count: items.length });
      toast.success(
        t(answers.some(isSavedOffline) ? "app.searchSheet.queuedToast" : "app.searchSheet.loggedToast"),
        {
          description: insightMessage ? `${count}\n${insightMessage}` : count,
          ...(insightMessage && { duration: WITH_INSIGHT_MS }),
        },
      );
      return true;
    } catch (error) {
      toast.error(failureText(error, t("app.searchSheet.scan.logError")));
      return false;
    } finally {
      // What was eaten is logged; a mark that doesn't arrive changes nothing about that.
      if (marks.length > 0)
        await setAdherence({ date: day, planId: plan?.id ?? null, set: marks }).catch(() => undefined);
    }
  };

  const running = useRef<Promise<boolean> | null>(null);
  const logScanItems = (scan: ScanToLog): Promise<boolean> => {
    // A second tap meanwhile is no second meal.
    running.current ??= logAll(scan).finally(() => {
      running.current = null;
    });
    return running.current;
  };

  /** `loggedIds` are the items that are meals by now. */
  return { logScanItems, loggedIds };
}
