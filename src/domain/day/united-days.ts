import type { MealLog } from "../nutrition/records";
import { mergeDailyLogNotes, readDailyLogNotesObject } from "./day-notes";
import type { DailyLog } from "./records";

/** Both lists, each entry once. */
function united<T>(
  stored: readonly T[] | null | undefined,
  sent: readonly T[] | null | undefined,
  keyOf: (entry: T) => unknown = JSON.stringify,
): T[] {
  const entries = [...(stored ?? []), ...(sent ?? [])];
  return [...new Map(entries.map((entry) => [keyOf(entry), entry])).values()];
}

function unitedNotes(stored: string | null | undefined, sent: string | null | undefined): string | null {
  if (!stored || !sent) return sent || stored || null;
  const [old, fresh] = [stored, sent].map((text) => readDailyLogNotesObject(mergeDailyLogNotes(text)));
  return JSON.stringify({
    ...old,
    ...fresh,
    textNote: fresh?.textNote || old?.textNote,
    drinks: united(old?.drinks, fresh?.drinks),
    activities: united(old?.activities, fresh?.activities),
  });
}

const filled = (fields: object | null | undefined) =>
  Object.fromEntries(Object.entries(fields ?? {}).filter(([, value]) => value !== null));

/** One day that was kept in two places. It has the entries of both, each once; figures are those that were sent. */
export function unitedDay<Day extends DailyLog>(stored: Day, { lifestyleMetrics, mealLogs }: DailyLog): Day {
  const notes = unitedNotes(stored.lifestyleMetrics?.notes, lifestyleMetrics?.notes);
  const metrics = { ...stored.lifestyleMetrics, ...filled(lifestyleMetrics), notes };
  return {
    ...stored,
    lifestyleMetrics: stored.lifestyleMetrics || lifestyleMetrics ? metrics : null,
    mealLogs: united<MealLog>(stored.mealLogs, mealLogs, ({ id }) => id),
  };
}
