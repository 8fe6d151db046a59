import { numberOrZero, roundTo } from "../numbers";
import type { MealLog } from "../nutrition/records";
import { isGiven } from "../values";
import { mergeDailyLogNotes, readDailyLogNotesObject } from "./day-notes";
import { cupsOfDrink, drinksTotalLiters, hydrationLiters, readDrinksFromNotes } from "./drinks";
import type { DailyLog, LifestyleMetrics } from "./records";

/** Both lists, each entry once. */
function united<T>(
  stored: readonly T[] | null | undefined,
  sent: readonly T[] | null | undefined,
  keyOf: (entry: T) => unknown = JSON.stringify,
): T[] {
  const entries = [...(stored ?? []), ...(sent ?? [])];
  return [...new Map(entries.map((entry) => [keyOf(entry), entry])).values()];
}

/**
 * What the drinks of both come to, with what was counted besides them: once, and the larger amount, since both may have
 * counted the same.
 */
const unitedTotal = (listed: number, ...days: { total: number; listed: number }[]): number =>
  Math.max(0, roundTo(listed + Math.max(...days.map((day) => day.total - day.listed)), 3));

const cupsListed = (notes: string): number =>
  readDrinksFromNotes(notes).reduce((sum, drink) => sum + cupsOfDrink(drink), 0);

function unitedNotes(stored: string | null | undefined, sent: string | null | undefined): string | null {
  if (!stored || !sent) return sent || stored || null;
  const [old, fresh] = [stored, sent].map((text) => readDailyLogNotesObject(mergeDailyLogNotes(text)));
  const notes = {
    ...old,
    ...fresh,
    textNote: fresh?.textNote || old?.textNote,
    drinks: united(old?.drinks, fresh?.drinks),
    activities: united(old?.activities, fresh?.activities),
  };
  const days = [stored, sent].flatMap((text) => {
    const { coffeeCups } = readDailyLogNotesObject(text);
    return isGiven(coffeeCups) ? [{ total: numberOrZero(coffeeCups), listed: cupsListed(text) }] : [];
  });
  if (days.length > 0) notes.coffeeCups = unitedTotal(cupsListed(JSON.stringify(notes)), ...days);
  return JSON.stringify(notes);
}

const filled = (fields: object | null | undefined) =>
  Object.fromEntries(Object.entries(fields ?? {}).filter(([, value]) => value !== null));

function unitedMetrics(stored: LifestyleMetrics, sent: LifestyleMetrics): LifestyleMetrics {
  const notes = unitedNotes(stored.notes, sent.notes);
  const days = [stored, sent].map((day) => ({
    total: hydrationLiters(day),
    listed: drinksTotalLiters(day.notes),
  }));
  const hasWater = isGiven(stored.waterLiters) || isGiven(sent.waterLiters);
  return {
    ...stored,
    ...filled(sent),
    notes,
    ...(hasWater && { waterLiters: unitedTotal(drinksTotalLiters(notes), ...days) }),
  };
}

/**
 * One day that was kept in two places. It has the entries of both, each once, and the water and cups that these come to;
 * other figures are those that were sent.
 */
export function unitedDay<Day extends DailyLog>(stored: Day, { lifestyleMetrics, mealLogs }: DailyLog): Day {
  const before = stored.lifestyleMetrics;
  return {
    ...stored,
    lifestyleMetrics:
      before && lifestyleMetrics
        ? unitedMetrics(before, lifestyleMetrics)
        : (before ?? lifestyleMetrics ?? null),
    mealLogs: united<MealLog>(stored.mealLogs, mealLogs, ({ id }) => id),
  };
}
