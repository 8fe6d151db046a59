import { resolveMealSlotKey } from "@/domain/nutrition/meal-slots";
import type { MealLog } from "@/domain/nutrition/records";
import type { SoloSlot } from "@/domain/nutrition/solo-slots";

const LAST_HOURS = [
  ["breakfast", 11],
  ["lunch", 15],
  ["dinner", 21],
] as const;

const slotAt = (hour: number): string => LAST_HOURS.find(([, end]) => hour < end)?.[0] ?? "snack";

/** The slot of the meal that was logged last; one without a moment has only just been logged. */
function slotOfLatest(mealLogs: readonly MealLog[]): string | null {
  const latest = mealLogs.reduce<MealLog | null>((last, log) => {
    if (!last) return log;
    if (!last.loggedAt) return last;
    return !log.loggedAt || log.loggedAt > last.loggedAt ? log : last;
  }, null);
  return latest && resolveMealSlotKey(latest);
}

/** The slot that is shown: the one that was picked, else where food was logged last, else the one of the hour. */
export function shownSlot(
  slots: readonly SoloSlot[],
  { picked, mealLogs, hour }: { picked: string | null; mealLogs: readonly MealLog[]; hour: number },
): SoloSlot | undefined {
  const called = (key: string | null) => slots.find(({ slotKey }) => slotKey === key);
  return called(picked) ?? called(slotOfLatest(mealLogs) ?? slotAt(hour)) ?? slots[0];
}
