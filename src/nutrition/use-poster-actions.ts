import { requestComposerDraft } from "@/data/device/conversation-requests";
import { planMealLabel } from "@/domain/nutrition/plan-meals";
import type { PlannedMealEntry } from "@/domain/nutrition/planned-meals";
import type { MealLog } from "@/domain/nutrition/records";
import { openLogSheet } from "@/frame/log-sheet-routes";
import { resolveFoodLogSlot } from "@/frame/meal-slot-by-clock";
import { useShellActions, useShellFacts } from "@/frame/shell-context";
import { useI18n } from "@/i18n/provider";
import { joinNames } from "@/i18n/translate";
import type { DayKey } from "@/platform/today";
import { usePlannedMealLogging } from "./checklist/use-planned-meal-logging";
import { plannedFoodName } from "./meal-requests";

interface PosterDay {
  isoDate: DayKey;
  mealLogs: readonly MealLog[];
  /** A swap is then requested from the coach in a message. */
  isCoached: boolean;
}

/** The actions of the buttons on the next-meal poster. */
export function usePosterActions({ isoDate, mealLogs, isCoached }: PosterDay) {
  const { t, locale } = useI18n();
  const { goTab } = useShellActions();
  const { canUseAiFoodLog } = useShellFacts();
  const { logRemainingFoods } = usePlannedMealLogging({ isoDate, mealLogs });

  const search = (entry?: PlannedMealEntry) =>
    openLogSheet({ k: "log.search", slot: resolveFoodLogSlot(entry?.mealKey) });
  const scan = (entry?: PlannedMealEntry) => {
    if (canUseAiFoodLog)
      openLogSheet({ k: "log.ai", capture: true, slot: resolveFoodLogSlot(entry?.mealKey) });
    else search(entry);
  };
  const swap = (entry: PlannedMealEntry) => {
    if (!isCoached) return search(entry);
    const items = joinNames(
      entry.foodRows.map((food) => plannedFoodName(food, locale, t)),
      t,
    );
    const meal = planMealLabel(entry.meal, t);
    requestComposerDraft(t("app.nutritionScreen.swapDraft", { meal, items }));
    goTab("messages");
  };
  return {
    onAteItAll: (entry: PlannedMealEntry) => void logRemainingFoods(entry),
    onLogWhatYouAte: search,
    onSwap: swap,
    onScan: scan,
    onSearch: () => search(),
    onQuickAdd: () => openLogSheet({ k: "log.quick", slot: resolveFoodLogSlot() }),
    onViewDay: () => goTab("day"),
    onMessageCoach: () => goTab("messages"),
  };
}
