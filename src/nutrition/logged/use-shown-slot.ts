import { useState } from "react";
import { parseTimestamp } from "@/domain/dates";
import type { MealLog } from "@/domain/nutrition/records";
import { type SoloSlot, type SoloSlotKey, soloSlotForMealLog } from "@/domain/nutrition/solo-slots";
import { LONG_ABSENCE_MS, useAfterLongAbsence } from "@/frame/page/use-after-long-absence";
import { now } from "@/platform/clock";
import type { DayKey } from "@/platform/today";

const LAST_HOURS = [
  ["breakfast", 11],
  ["lunch", 15],
  ["dinner", 21],
] as const;

function slotOfTheHour(): string {
  const hour = new Date(now()).getHours();
  return LAST_HOURS.find(([, end]) => hour < end)?.[0] ?? "snack";
}

/** Unsent and device-only logs have no `loggedAt`: they are newer than the server's. */
function isNewer(one: MealLog, other: MealLog): boolean {
  if (!one.loggedAt !== !other.loggedAt) return !one.loggedAt;
  return (one.loggedAt ?? one.createdAt ?? "") > (other.loggedAt ?? other.createdAt ?? "");
}

/** Where food was logged last, unless that is over an hour ago. */
function slotOfLatest(mealLogs: readonly MealLog[]): string | null {
  const [first, ...others] = mealLogs;
  if (!first) return null;
  const latest = others.reduce((last, log) => (isNewer(log, last) ? log : last), first);
  const moment = parseTimestamp(latest.loggedAt ?? latest.createdAt);
  return moment && now() - moment.getTime() >= LONG_ABSENCE_MS ? null : soloSlotForMealLog(latest);
}

interface Day {
  isoDate: DayKey;
  mealLogs: readonly MealLog[];
  /** The slot of the open sheet. */
  openSlot: SoloSlotKey | null;
}

interface Choice {
  isoDate: DayKey;
  /** The number of the day's meals, to detect a new one. */
  count: number;
  slot: string;
  picked: SoloSlotKey | null;
  at: number;
}

/**
 * The slot shown: the selected one, else the one logged to last, else that of the hour. It changes only after an
 * action, or when the user returns after an hour.
 */
export function useShownSlot(slots: readonly SoloSlot[], { isoDate, mealLogs, openSlot }: Day) {
  const count = mealLogs.length;
  const choose = (slot: string): Choice => ({ isoDate, count, slot, picked: null, at: now() });
  const begin = () => choose(slotOfLatest(mealLogs) ?? slotOfTheHour());
  const [choice, setChoice] = useState(begin);
  useAfterLongAbsence(choice.at, () => setChoice(choose(slotOfTheHour())));
  if (choice.isoDate !== isoDate) setChoice(begin());
  else if (choice.count !== count) {
    const slot = count > choice.count ? slotOfLatest(mealLogs) : null;
    setChoice({ ...choice, count, ...(slot && { slot, at: now() }) });
  }

  const slotByKey = (key: string | null) => slots.find(({ slotKey }) => slotKey === key);
  return {
    shown: slotByKey(openSlot ?? choice.picked) ?? slotByKey(choice.slot) ?? slots[0],
    pick: (picked: SoloSlotKey) => setChoice((before) => ({ ...before, picked, at: now() })),
    /** Keeps the slot after an action in it: restarts the hour after which another one is chosen. */
    stay: () => setChoice((before) => ({ ...before, at: now() })),
  };
}
