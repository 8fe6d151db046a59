import { idInList } from "@/data/device/programs/stable-ids";
import {
  hasDoneSet,
  listDraftRoutineIds,
  loadDayInProgress,
  loadWorkoutDraft,
} from "@/data/device/workout-drafts";
import { queryKeys } from "@/data/server/query-keys";
import { asArray } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import {
  type DayStatuses,
  lastSessionByRoutine,
  pickFocusRoutineId,
  routineStatuses,
} from "@/domain/training/program-days";
import type { Routine } from "@/domain/training/records";
import { useToday } from "@/platform/today";
import { useRead } from "../core/read";
import { useClientUserScope } from "../core/user-scope";
import { useQueryStatus } from "../query-status";
import { useWorkoutsOrCached } from "./recent-workouts";

const LOGS = 60;

// Drafts are on this device: they are cheap to read, also offline, and change during a workout.
const FROM_DEVICE = { staleTime: 0, refetchOnMount: "always", networkMode: "always" } as const;

const onlyBegun = (statuses: DayStatuses): DayStatuses =>
  new Map([...statuses].filter(([, { status }]) => status === "inProgress"));

/** Whose workouts count: a client's by id, nobody's if null, one's own if undefined. */
export type WorkoutsOf = string | null | undefined;

interface StatusOptions {
  enabled?: boolean;
  clientId?: WorkoutsOf;
}

const NO_STATUSES: DayStatuses = new Map();

/**
 * The status of each day of a program, and the day to train next. Until the completed workouts have been fetched, only
 * days in progress have a status; `logs` is the state of that query. Whether somebody else has begun a workout isn't
 * known.
 */
export function useProgramDayStatuses(
  routines: readonly Routine[] | null | undefined,
  { enabled: isWanted = true, clientId }: StatusOptions = {},
) {
  const enabled = isWanted && clientId !== null;
  const isOwn = clientId === undefined;
  const { userId } = useClientUserScope();
  const dateIso = useToday();
  const { query: done } = useWorkoutsOrCached({ limit: LOGS, ...(clientId && { clientId }) }, { enabled });
  const logs = useQueryStatus({ done });
  const begun = useRead(
    queryKeys.workoutDrafts(userId, dateIso),
    () => listDraftRoutineIds({ clientId: userId, dateIso }),
    { ...FROM_DEVICE, enabled: enabled && isOwn && userId !== null },
  );
  // Workouts refer to a day by its server id, which a list fetched earlier may not have yet.
  const idHere = (id: string) => idInList(recordsIn(routines), id);
  const workouts = asArray(done.data).map((log) => ({
    ...log,
    routineId: log.routineId && idHere(log.routineId),
  }));
  const begunIds = begun.data?.map(idHere);
  const all = routineStatuses({
    routines,
    lastSessionDates: lastSessionByRoutine(workouts),
    inProgressRoutineIds: isOwn ? begunIds : undefined,
  });
  const known = logs.isUnknown || (isOwn && begun.isPending) ? onlyBegun(all) : all;
  const statuses = clientId === null ? NO_STATUSES : known;
  return {
    statuses,
    focusRoutineId: pickFocusRoutineId(statuses, begunIds),
    logs,
    isLoading: done.isLoading || begun.isLoading,
  };
}

/** The workout in progress of this routine, or of one day of it. It may have been begun before midnight. */
export function useWorkoutInProgress(routineId: string | null | undefined, dayOfWeek?: number | null) {
  const { userId } = useClientUserScope();
  const dateIso = useToday();
  const begun = useRead(
    queryKeys.workoutDrafts(userId, dateIso, routineId, dayOfWeek),
    async () => {
      const draft = await loadWorkoutDraft({ clientId: userId, routineId, dateIso, dayOfWeek });
      return draft && { hasDoneSet: hasDoneSet(draft) };
    },
    { ...FROM_DEVICE, needs: [userId, routineId] },
  );
  return begun.data || null;
}

export const useHasWorkoutDraft = (...workout: Parameters<typeof useWorkoutInProgress>): boolean =>
  useWorkoutInProgress(...workout) !== null;

/** The day of a weekly workout that is in progress, whichever is planned; null if none is, undefined while unknown. */
export function useWorkoutDayInProgress(routineId: string | null | undefined): number | null | undefined {
  const { userId } = useClientUserScope();
  const dateIso = useToday();
  const day = useRead(
    queryKeys.workoutDayBegun(userId, dateIso, routineId),
    async () => (await loadWorkoutDraft({ clientId: userId, routineId, dateIso }))?.dayOfWeek ?? null,
    { ...FROM_DEVICE, needs: [userId, routineId] },
  );
  return day.isLoading ? undefined : (day.data ?? null);
}

/** The day whose workout is in progress with a done set, even if its program or week no longer has it. */
export function useDayInProgress() {
  const { userId } = useClientUserScope();
  const dateIso = useToday();
  return useRead(
    queryKeys.dayBegun(userId, dateIso),
    () => loadDayInProgress({ clientId: userId, dateIso }),
    {
      ...FROM_DEVICE,
      needs: [userId],
    },
  );
}
