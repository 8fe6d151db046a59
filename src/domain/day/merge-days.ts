import { numberOrZero, roundTo } from "../numbers";
import type { MealLog } from "../nutrition/records";
import { hasValue } from "../values";
import { mergeDailyLogNotes, readDailyLogNotesObject } from "./day-notes";
import { cupsOfDrink, drinksTotalLiters, hydrationLiters, readDrinksFromNotes } from "./drinks";
import type { DailyLog, LifestyleMetrics } from "./records";

/**
 * Merges two lists, with each entry as often as in the list that has it most often: equal glasses are kept, and a retry
 * adds nothing.
 */
function mergeLists<T>(stored: readonly T[] | null | undefined, sent: readonly T[] | null | undefined): T[] {
  const known = (stored ?? []).map((entry) => JSON.stringify(entry));
  const added = (sent ?? []).filter((entry) => {
    const at = known.indexOf(JSON.stringify(entry));
    if (at >= 0) known.splice(at, 1);
    return at < 0;
  });
  return [...(stored ?? []), ...added];
}

/** The meals of both, each once. */
const mergeMeals = (stored: DailyLog["mealLogs"], sent: DailyLog["mealLogs"]): MealLog[] => [
  ...new Map([...(stored ?? []), ...(sent ?? [])].map((meal) => [meal.id, meal])).values(),
];

/**
 * The sum of the merged drinks, plus what was counted without a drink: only the larger such amount, since both days may
 * have counted the same.
 */
const mergeTotal = (listed: number, ...days: { total: number; listed: number }[]): number =>
  Math.max(0, roundTo(listed + Math.max(...days.map((day) => day.total - day.listed)), 3));

const cupsListed = (notes: string): number =>
  readDrinksFromNotes(notes).reduce((sum, drink) => sum + cupsOfDrink(drink), 0);

function mergeNotes(stored: string | null | undefined, sent: string | null | undefined): string | null {
  if (!stored || !sent) return sent || stored || null;
  const [old, fresh] = [stored, sent].map((text) => readDailyLogNotesObject(mergeDailyLogNotes(text)));
  const notes = {
    ...old,
    ...fresh,
    textNote: fresh?.textNote || old?.textNote,
    drinks: mergeLists(old?.drinks, fresh?.drinks),
    activities: mergeLists(old?.activities, fresh?.activities),
  };
  const days = [stored, sent].flatMap((text) => {
    const { coffeeCups } = readDailyLogNotesObject(text);
    return hasValue(coffeeCups) ? [{ total: numberOrZero(coffeeCups), listed: cupsListed(text) }] : [];
  });
  if (days.length > 0) notes.coffeeCups = mergeTotal(cupsListed(JSON.stringify(notes)), ...days);
  return JSON.stringify(notes);
}

const filled = (fields: object | null | undefined) =>
  Object.fromEntries(Object.entries(fields ?? {}).filter(([, value]) => value !== null));

function mergeMetrics(stored: LifestyleMetrics, sent: LifestyleMetrics): LifestyleMetrics {
  const notes = mergeNotes(stored.notes, sent.notes);
  const days = [stored, sent].map((day) => ({
    total: hydrationLiters(day),
    listed: drinksTotalLiters(day.notes),
  }));
  const hasWater = hasValue(stored.waterLiters) || hasValue(sent.waterLiters);
  return {
    ...stored,
    ...filled(sent),
    notes,
    ...(hasWater && { waterLiters: mergeTotal(drinksTotalLiters(notes), ...days) }),
  };
}

/**
 * Merges two versions of a day. It gets the entries of both without duplicates, and the water and cups that result from
 * them; other figures come from the sent version, if it has them.
 */
export function mergeDay<Day extends DailyLog>(stored: Day, { lifestyleMetrics, mealLogs }: DailyLog): Day {
  const before = stored.lifestyleMetrics;
  return {
    ...stored,
    lifestyleMetrics:
      before && lifestyleMetrics
        ? mergeMetrics(before, lifestyleMetrics)
        : (before ?? lifestyleMetrics ?? null),
    mealLogs: mergeMeals(stored.mealLogs, mealLogs),
  };
}
