import { useRef, useState } from "react";
import { findMatchingPlanMealFoodId, type MealSlotOption } from "@/domain/nutrition/food-log";
import type { FoodScanItem, NutritionPlan } from "@/domain/nutrition/records";
import { idOfNew } from "@/hooks/core/id-of-new";
import { isSavedOffline } from "@/hooks/core/outbox-row";
import { failureText } from "@/hooks/failure-text";
import { useCreateFood } from "@/hooks/nutrition/library";
import { useSetMealPlanAdherence } from "@/hooks/nutrition/nutrition";
import { useI18n } from "@/i18n/provider";
import { type DayKey, today } from "@/platform/today";
import { toast } from "@/ui/notices/toast";
import { logScannedFood, type ScannedFoodProgress } from "./log-scanned-food";

const WITH_INSIGHT_MS = 6000;

export interface ScanToLog {
  /** The planned meal that was chosen. */
  mealSlot?: MealSlotOption | null;
  mealTiming?: string;
  items: readonly FoodScanItem[];
  insightMessage?: string;
}

interface ScanFlow {
  plan: NutritionPlan | null;
  defaultSlot: string;
  mayLog: () => boolean;
  log: (day: DayKey, payload: object) => Promise<unknown>;
}

/** Logs the foods of an analysed meal one after another; a second try completes what a first one has begun. */
export function useLogScanItems({ plan, defaultSlot, mayLog, log }: ScanFlow) {
  const { t } = useI18n();
  const { mutateAsync: createFood } = useCreateFood();
  const { mutateAsync: setAdherence } = useSetMealPlanAdherence();
  const [begun, setBegun] = useState<Readonly<Record<string, ScannedFoodProgress>>>({});
  const loggedIds = Object.keys(begun).filter((id) => begun[id]?.answer !== undefined);

  const tellOutcome = (foods: readonly ScannedFoodProgress[], insightMessage: string): boolean => {
    const failed = foods.find(({ failure }) => failure !== undefined);
    if (failed) {
      toast.error(failureText(failed.failure, t("app.searchSheet.scan.logError")));
      return false;
    }
    const isWaiting = foods.some(({ answer }) => isSavedOffline(answer));
    const count = t("app.searchSheet.scan.loggedDescription", { count: foods.length });
    toast.success(t(isWaiting ? "app.searchSheet.queuedToast" : "app.searchSheet.loggedToast"), {
      description: insightMessage ? `${count}\n${insightMessage}` : count,
      ...(insightMessage && { duration: WITH_INSIGHT_MS }),
    });
    return true;
  };

  const logAll = async ({
    mealSlot,
    mealTiming,
    items,
    insightMessage = "",
  }: ScanToLog): Promise<boolean> => {
    if (!mayLog()) return false;
    const day = today();
    const meal = mealTiming || defaultSlot;
    const foods: ScannedFoodProgress[] = [];
    for (const item of items) {
      const { localId = "" } = item;
      if (loggedIds.includes(localId)) continue;
      const food = await logScannedFood(item, {
        madeId: begun[localId]?.foodId,
        mealTiming: meal,
        // Where nobody has answered for one food, nobody waits for the next.
        createFood: foods.some(({ foodId }) => foodId === null) ? null : createFood,
        findPlanned: (foodId) =>
          findMatchingPlanMealFoodId(plan, day, { meal, mealId: mealSlot?.id }, foodId),
        log: (payload) => log(day, payload),
      });
      foods.push(food);
      if (localId) setBegun((all) => ({ ...all, [localId]: food }));
      if (food.failure !== undefined) break;
    }

    const set = foods.flatMap(({ ticks, answer }) =>
      ticks ? { planMealFoodId: ticks, status: "accepted" as const, mealLogId: idOfNew(answer) } : [],
    );
    // What was eaten is logged; a tick that doesn't arrive changes nothing about that.
    if (set.length > 0) setAdherence({ date: day, planId: plan?.id ?? null, set }).catch(() => undefined);
    return tellOutcome(foods, insightMessage);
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
