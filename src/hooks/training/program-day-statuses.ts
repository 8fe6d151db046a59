import { listDraftRoutineIds, loadWorkoutDraft } from "@/data/device/workout-drafts";
import { queryKeys } from "@/data/server/query-keys";
import type { Routine, WorkoutLog } from "@/domain/records";
import { asArray, type Reply } from "@/domain/replies";
import {
  type DayStatuses,
  lastSessionByRoutine,
  pickFocusRoutineId,
  routineStatuses,
} from "@/domain/training/program-days";
import { useToday } from "@/platform/today";
import { useRead } from "../core/read";
import { useClientUserScope } from "../core/user-scope";
import { useReadings } from "../readings";
import { useWorkoutLogs } from "./workout-logs";

const LOGS = 60;

// Drafts change while a workout is under way, on this device and at no cost to read.
const FROM_DEVICE = { staleTime: 0, refetchOnMount: "always", networkMode: "always" } as const;

const onlyBegun = (statuses: DayStatuses): DayStatuses =>
  new Map([...statuses].filter(([, { status }]) => status === "inProgress"));

/**
 * Where each day of a program stands, and the one to train. Until the workouts done have been read, only days in
 * progress have a status; `logs` says how the reading stands.
 */
export function useProgramDayStatuses(
  routines: readonly Routine[] | null | undefined,
  { enabled = true }: { enabled?: boolean } = {},
) {
  const { userId } = useClientUserScope();
  const dateIso = useToday();
  const done = useWorkoutLogs({ limit: LOGS }, { enabled });
  const logs = useReadings({ done });
  const begun = useRead(
    queryKeys.workoutDrafts(userId, dateIso),
    () => listDraftRoutineIds({ clientId: userId, dateIso }),
    { ...FROM_DEVICE, enabled: enabled && userId !== null },
  );
  const all = routineStatuses({
    routines,
    lastSessionDates: lastSessionByRoutine(asArray(done.data as Reply<WorkoutLog[]>)),
    inProgressRoutineIds: begun.data,
  });
  const statuses = logs.isUnknown || begun.isPending ? onlyBegun(all) : all;
  return { statuses, focusRoutineId: pickFocusRoutineId(statuses), logs };
}

/** Whether a workout of this routine, or of one day of it, is under way today. */
export function useHasWorkoutDraft(routineId: string | null | undefined, dayOfWeek?: number | null): boolean {
  const { userId } = useClientUserScope();
  const dateIso = useToday();
  const draft = useRead(
    queryKeys.workoutDrafts(userId, dateIso, routineId, dayOfWeek),
    async () => (await loadWorkoutDraft({ clientId: userId, routineId, dateIso, dayOfWeek })) !== null,
    { ...FROM_DEVICE, needs: [userId, routineId] },
  );
  return draft.data === true;
}
