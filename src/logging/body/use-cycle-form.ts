import { useState } from "react";
import { readDailyLogNotesObject } from "@/domain/day/day-notes";
import type { CycleDay } from "@/domain/day/records";
import { unwrap } from "@/domain/replies";
import { useDailyLog } from "@/hooks/day/daily-logs";
import { useToday } from "@/platform/today";

export const FLOWS = ["light", "medium", "heavy"] as const;
export type Flow = (typeof FLOWS)[number];

const flowOf = (cycle: CycleDay | null | undefined): Flow =>
  FLOWS.find((flow) => flow === cycle?.flow) ?? "medium";

/** The cycle entry of today: what the day holds, under what was changed here. */
export function useCycleForm() {
  const date = useToday();
  const day = useDailyLog({ date });
  const [touched, setTouched] = useState<{ period?: boolean; flow?: Flow }>({});

  // What somebody logged meanwhile shows also over a day that could not be read: that doesn't make it known.
  const wasRead = day.dataUpdatedAt > 0;
  const hasFailed = day.isError && !wasRead;
  const notes = unwrap(day.data)?.lifestyleMetrics?.notes;
  const { cycle: stored } = readDailyLogNotesObject(notes);
  const period = touched.period ?? stored?.period === true;
  const flow = touched.flow ?? flowOf(stored);

  return {
    period,
    flow,
    choosePeriod: (next: boolean) => setTouched({ ...touched, period: next }),
    chooseFlow: (next: Flow) => setTouched({ ...touched, flow: next }),
    update: () => ({ date, cycle: period ? { period, flow } : { period } }),
    // The entry goes as a whole: over a day that nobody has seen, only what was said here may go.
    canSave: wasRead || (hasFailed && touched.period !== undefined),
    isReading: !wasRead && !hasFailed,
    hasFailed,
    readAgain: () => day.refetch({ cancelRefetch: false }),
  };
}
