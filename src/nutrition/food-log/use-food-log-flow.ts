import { rememberRecentFood } from "@/data/device/food-cache";
import { dayNumber, fromIsoDate, utcNoonOf } from "@/domain/dates";
import { formatLoggedFoodSummary } from "@/domain/nutrition/food-log";
import type { Food, Macros } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import { useCanLogExtraFood } from "@/hooks/logging-permissions";
import { useLogNutrition } from "@/hooks/nutrition/nutrition";
import { useI18n } from "@/i18n/provider";
import { type DayKey, today } from "@/platform/today";
import { haptics } from "@/ui/haptics";
import { toast } from "@/ui/notices/toast";
import { logDayLabel } from "./use-log-day";
import { useLogScanItems } from "./use-log-scan-items";
import { useMealNotices } from "./use-meal-notices";
import { type MealSlotsOptions, useMealSlots } from "./use-meal-slots";

export interface FoodToLog {
  food: Food;
  /** The values of the amount; `weight` is in grams. */
  macros: Macros & { weight: number; unit: string };
  /** The amount in the unit that was chosen. */
  quantity?: number;
  unit?: string;
  mealTiming?: string;
  rememberPick?: (food: Food) => Promise<unknown>;
  logDateIso?: DayKey;
  /** For a list that stays open: the notice offers an undo. */
  allowUndo?: boolean;
  /** Celebrates completed goals, and returns the text for the notice. */
  celebrate?: (added: Macros, day: DayKey) => string | undefined;
}

export interface MacrosToLog extends Macros {
  name?: string;
  mealTiming?: string;
  /** In grams, where that is known. */
  weight?: number | null;
}

/**
 * Logs food. `logFood` and `logQuickMacros` resolve at once, with whether the client may log; the outcome of the write
 * is reported by a notice, since the calling step may have closed by then.
 */
export function useFoodLogFlow(options: MealSlotsOptions = {}) {
  const { t, locale } = useI18n();
  const { canLogExtraFood } = useCanLogExtraFood();
  const { plan, ...slots } = useMealSlots(options);
  const logNutrition = useLogNutrition();
  const tellOutcome = useMealNotices();

  const mayLog = (): boolean => {
    if (!canLogExtraFood) toast.error(t("app.searchSheet.permissionDenied"));
    return canLogExtraFood;
  };
  const log = (day: DayKey, payload: object) =>
    logNutrition.mutateAsync({
      type: "MEAL_COMPLETED",
      payload: { ...payload, date: utcNoonOf(day) },
    });

  const logFood = async ({
    food,
    macros: { calories, protein, carbs, fat, ...amount },
    quantity = amount.weight,
    unit = amount.unit,
    mealTiming,
    rememberPick = rememberRecentFood,
    logDateIso = today(),
    allowUndo = false,
    celebrate,
  }: FoodToLog): Promise<boolean> => {
    if (!mayLog()) return false;
    rememberPick(food).catch(() => undefined);
    void haptics.success();
    const slot = mealTiming || slots.defaultSlot;
    const mealName = localizedName(food.name, locale);
    const macros = { calories, protein, carbs, fat };
    const payload = { foodId: food.id, mealName, ...macros, weight: quantity, unit, mealTiming: slot };
    const summary = [formatLoggedFoodSummary(mealName, { calories, weight: amount.weight }, t)];
    // For a past day the notice names the date, since today's visible totals don't change.
    const ago = dayNumber(today()) - dayNumber(logDateIso);
    if (ago > 0) summary.push(logDayLabel(fromIsoDate(logDateIso), ago, t, locale));
    void tellOutcome(log(logDateIso, payload), {
      summary: summary.join(" · "),
      goals: celebrate?.(macros, logDateIso),
      addedTo: allowUndo ? slots.labelFor(slot) : undefined,
    });
    return true;
  };

  const logQuickMacros = async ({
    name,
    mealTiming,
    calories,
    protein,
    carbs,
    fat,
    weight,
  }: MacrosToLog): Promise<boolean> => {
    if (!mayLog()) return false;
    void haptics.success();
    const mealName = name || t("app.logSheet.log.quickDefaultName");
    const macros = { calories, protein, carbs, fat };
    const amount = weight ? { weight, unit: "g" } : {};
    const payload = { mealName, ...macros, ...amount, mealTiming: mealTiming || slots.defaultSlot };
    void tellOutcome(log(today(), payload), { name: mealName });
    return true;
  };

  const scan = useLogScanItems({ plan, ...slots, mayLog });

  return { canLogExtraFood, ...slots, logFood, logQuickMacros, ...scan, logNutrition };
}
