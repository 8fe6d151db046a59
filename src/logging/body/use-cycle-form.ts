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

/** Today's cycle entry: the stored values, overridden by what was changed here. */
export function useCycleForm() {
  const date = useToday();
  const day = useDailyLog({ date });
  const [touched, setTouched] = useState<{ period?: boolean; flow?: Flow }>({});

  // Not `data`: an optimistic update creates some even if the day couldn't be loaded, but leaves `dataUpdatedAt` at 0.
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
    // Saving replaces the whole entry. If the day couldn't be loaded, only a choice made here may do that.
    canSave: wasRead || (hasFailed && touched.period !== undefined),
    isReading: !wasRead && !hasFailed,
    hasFailed,
    readAgain: () => day.refetch({ cancelRefetch: false }),
  };
}
