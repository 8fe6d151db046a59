import { useRef, useState } from "react";
import { failureText } from "@/data/device/failure-text";
import { findMatchingPlanMealFoodId, type MealSlotOption } from "@/domain/nutrition/food-log";
import type { FoodScanItem, NutritionPlan } from "@/domain/nutrition/records";
import { groupedBy } from "@/domain/training/lists";
import { useLogEatenFood, wasRefusedSince } from "@/hooks/nutrition/eaten-meals";
import { useCreateFood } from "@/hooks/nutrition/library";
import { useI18n } from "@/i18n/provider";
import { today } from "@/platform/today";
import { noteScanned, tellFoodsRefused } from "@/sync/queue/refusal-notices";
import { isSavedOffline } from "@/sync/queued-write-result";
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
}

/** Logs the foods of an analysed meal in parallel; a retry continues where the first try has stopped. */
export function useLogScanItems({ plan, defaultSlot, mayLog }: ScanFlow) {
  const { t } = useI18n();
  const { mutateAsync: createFood } = useCreateFood();
  const { mutateAsync: log } = useLogEatenFood();
  const [progressById, setProgressById] = useState<Readonly<Record<string, ScannedFoodProgress>>>({});
  const loggedIds = Object.keys(progressById).filter((id) => progressById[id]?.answer !== undefined);

  const tellLogged = (foods: readonly ScannedFoodProgress[], insightMessage: string) => {
    const isWaiting = foods.some(({ answer }) => isSavedOffline(answer));
    const count = t("app.searchSheet.scan.loggedDescription", { count: foods.length });
    toast.success(t(isWaiting ? "app.searchSheet.queuedToast" : "app.searchSheet.loggedToast"), {
      description: insightMessage ? `${count}\n${insightMessage}` : count,
      ...(insightMessage && { duration: WITH_INSIGHT_MS }),
    });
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
    const storeProgress = ({ localId }: FoodScanItem, food: ScannedFoodProgress) => {
      if (localId) setProgressById((all) => ({ ...all, [localId]: food }));
    };
    const left = items.filter(({ localId = "" }) => !loggedIds.includes(localId));
    const foods = await Promise.all(
      left.map(async (item) => {
        const food = await logScannedFood(item, {
          madeId: progressById[item.localId ?? ""]?.foodId,
          mealTiming: meal,
          createFood,
          findPlanned: (foodId) =>
            findMatchingPlanMealFoodId(plan, day, { meal, mealId: mealSlot?.id }, foodId),
          log: (meal, whole) => log({ date: day, ...meal, whole }),
        });
        noteScanned(food.answer);
        storeProgress(item, food);
        return food;
      }),
    );

    const failed = foods.flatMap(({ failure }, index) =>
      failure === undefined ? [] : { failure, name: left[index]?.name ?? "" },
    );
    for (const sameFailure of groupedBy(failed, ({ failure }) => failureText(failure, "")).values())
      tellFoodsRefused(
        sameFailure.map(({ name }) => name),
        sameFailure[0]?.failure,
        true,
      );
    // While waiting for the other foods, the server may have rejected one that counted as saved.
    const wereRefusedLater = await Promise.all(foods.map(({ answer }) => wasRefusedSince(answer)));
    for (const [index, item] of left.entries())
      if (wereRefusedLater[index]) storeProgress(item, { foodId: foods[index]?.foodId });
    if (failed.length > 0 || wereRefusedLater.includes(true)) return false;
    tellLogged(foods, insightMessage);
    return true;
  };

  const running = useRef<Promise<boolean> | null>(null);
  const logScanItems = (scan: ScanToLog): Promise<boolean> => {
    // A second tap joins the running call instead of logging the meal twice.
    running.current ??= logAll(scan).finally(() => {
      running.current = null;
    });
    return running.current;
  };

  /** `loggedIds` are the items that have been logged. */
  return { logScanItems, loggedIds };
}
