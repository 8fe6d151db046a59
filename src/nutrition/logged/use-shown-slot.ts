import { useState } from "react";
import { readMoment } from "@/domain/dates";
import type { MealLog } from "@/domain/nutrition/records";
import { type SoloSlot, type SoloSlotKey, soloSlotForMealLog } from "@/domain/nutrition/solo-slots";
import { LONG_AWAY_MS, useLongAway } from "@/frame/page/use-long-away";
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

/** What the server hasn't seen yet, or never will, bears no `loggedAt`: it is newer than what it knows. */
function isNewer(one: MealLog, other: MealLog): boolean {
  if (!one.loggedAt !== !other.loggedAt) return !one.loggedAt;
  return (one.loggedAt ?? one.createdAt ?? "") > (other.loggedAt ?? other.createdAt ?? "");
}

/** Where food was logged last, unless that is over an hour ago. */
function slotOfLatest(mealLogs: readonly MealLog[]): string | null {
  const [first, ...others] = mealLogs;
  if (!first) return null;
  const latest = others.reduce((last, log) => (isNewer(log, last) ? log : last), first);
  const moment = readMoment(latest.loggedAt ?? latest.createdAt);
  return moment && now() - moment.getTime() >= LONG_AWAY_MS ? null : soloSlotForMealLog(latest);
}

interface Day {
  isoDate: DayKey;
  mealLogs: readonly MealLog[];
  /** The one that a sheet is about. */
  openSlot: SoloSlotKey | null;
}

interface Choice {
  isoDate: DayKey;
  /** Of the day's meals, to tell when another one is logged. */
  count: number;
  slot: string;
  picked: SoloSlotKey | null;
  at: number;
}

/**
 * The slot that is shown: the one that was picked, else where food has just been logged, else the one of the hour. It
 * moves only when something is done, and for whoever comes back hours later, about to eat another meal.
 */
export function useShownSlot(slots: readonly SoloSlot[], { isoDate, mealLogs, openSlot }: Day) {
  const count = mealLogs.length;
  const choose = (slot: string): Choice => ({ isoDate, count, slot, picked: null, at: now() });
  const begin = () => choose(slotOfLatest(mealLogs) ?? slotOfTheHour());
  const [choice, setChoice] = useState(begin);
  useLongAway(choice.at, () => setChoice(choose(slotOfTheHour())));
  if (choice.isoDate !== isoDate) setChoice(begin());
  else if (choice.count !== count) {
    const slot = count > choice.count ? slotOfLatest(mealLogs) : null;
    setChoice({ ...choice, count, ...(slot && { slot, at: now() }) });
  }

  const called = (key: string | null) => slots.find(({ slotKey }) => slotKey === key);
  return {
    shown: called(openSlot ?? choice.picked) ?? called(choice.slot) ?? slots[0],
    pick: (picked: SoloSlotKey) => setChoice((before) => ({ ...before, picked, at: now() })),
    /** Whoever does something in a meal isn't done with it, also an hour after it was chosen. */
    stay: () => setChoice((before) => ({ ...before, at: now() })),
  };
}
