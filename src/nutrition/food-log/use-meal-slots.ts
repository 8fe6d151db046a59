import { useState } from "react";
import { activeMealPlanFrom } from "@/domain/nutrition/day-targets";
import { mealSlotOptions, plannedNameOf } from "@/domain/nutrition/food-log";
import { mealSlotLabel, resolveMealSlotPrefs } from "@/domain/nutrition/meal-slot-prefs";
import { planMealSlotLabel } from "@/domain/nutrition/plan-meals";
import { unwrap } from "@/domain/replies";
import { resolveFoodLogSlot } from "@/frame/meal-slot-by-clock";
import { useMealSlotPrefs } from "@/hooks/nutrition/nutrition";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { useIsAwaitingFreshData } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";

const USUAL_SLOTS = ["breakfast", "lunch", "dinner", "snack"];

/** The meal of the hour at which the step opened, or the one it was opened for. */
function useDefaultSlot(slot: string | null | undefined): string {
  const [known, setKnown] = useState(() => ({ slot, resolved: resolveFoodLogSlot(slot) }));
  if (known.slot === slot) return known.resolved;
  const resolved = resolveFoodLogSlot(slot);
  setKnown({ slot, resolved });
  return resolved;
}

export interface MealSlotsOptions {
  enabled?: boolean;
  /** The meal to log to; by default the one for the time of day. */
  slot?: string | null;
}

/** The meals that food can be logged to: those of today's plan, else the usual ones. */
export function useMealSlots({ enabled = true, slot }: MealSlotsOptions = {}) {
  const { t } = useI18n();
  const today = useToday();
  const plans = useActivePlans(null, { enabled });
  const arePlansAwaited = useIsAwaitingFreshData(plans);
  const defaultSlot = useDefaultSlot(slot);
  const plan = activeMealPlanFrom(plans.data);
  const prefs = resolveMealSlotPrefs(unwrap(useMealSlotPrefs({ enabled: enabled && !plan }).data));
  const mealSlots = mealSlotOptions(plan, today, t);
  // The same name as on the card that leads here: "Iftar" may be a meal of the plan, or without a plan the dinner of a
  // fasting day.
  const labelFor = (meal: string): string =>
    plannedNameOf(meal, mealSlots) ??
    (plan ? planMealSlotLabel(meal, t) : mealSlotLabel(meal, prefs, t, planMealSlotLabel));
  // A plan may have two snacks on a day.
  const planned = [...new Set(mealSlots.map(({ mealKey }): string => mealKey))];
  return {
    plan,
    defaultSlot,
    mealSlots,
    labelFor,
    slotOptions: planned.length > 0 ? planned : USUAL_SLOTS,
    plansLoading: enabled && !plan && (plans.isPending || arePlansAwaited),
  };
}
