import type { PlannedMealEntry } from "./planned-meals";

const NEXT_MEAL_GRACE_MINUTES = 60;
const MISSED_AFTER_MINUTES = 120;

/** Whether a meal hasn't been eaten and its time is at most `NEXT_MEAL_GRACE_MINUTES` ago. */
export const isStillDue = ({ isEaten, slotMinutes }: PlannedMealEntry, nowMinutes: number): boolean =>
  !isEaten && slotMinutes >= nowMinutes - NEXT_MEAL_GRACE_MINUTES;

/** The index of the next meal to eat; -1 if all are eaten. */
export function nextMealIndex(entries: readonly PlannedMealEntry[], nowMinutes: number): number {
  const still = entries.findIndex((entry) => isStillDue(entry, nowMinutes));
  return still >= 0 ? still : entries.findIndex(({ isEaten }) => !isEaten);
}

export const isMealMissed = (entry: PlannedMealEntry | null | undefined, nowMinutes: number): boolean =>
  Boolean(entry && !entry.isEaten && nowMinutes > entry.slotMinutes + MISSED_AFTER_MINUTES);

/** The state of the poster for the next meal. */
export type NutritionPosterState =
  | { kind: "waitingForCoach" | "noPlan" | "allEaten" }
  | { kind: "meal"; entry: PlannedMealEntry; index: number; isMissed: boolean };

export function posterStateFor({
  hasPlan,
  hasCoach,
  entries,
  nowMinutes,
}: {
  hasPlan: boolean;
  hasCoach: boolean;
  entries: readonly PlannedMealEntry[];
  nowMinutes: number;
}): NutritionPosterState {
  if (!hasPlan) return { kind: hasCoach ? "waitingForCoach" : "noPlan" };
  if (entries.length === 0) return { kind: "noPlan" };
  const index = nextMealIndex(entries, nowMinutes);
  const entry = entries[index];
  return entry
    ? { kind: "meal", entry, index, isMissed: isMealMissed(entry, nowMinutes) }
    : { kind: "allEaten" };
}
