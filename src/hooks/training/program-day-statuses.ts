import { idAmong } from "@/data/device/programs/first-ids";
import {
  hasDoneSet,
  listDraftRoutineIds,
  loadBegunDay,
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
import { useReadings } from "../readings";
import { useWorkoutsOrKept } from "./recent-workouts";

const LOGS = 60;

// Drafts change while a workout is under way, on this device and at no cost to read.
const FROM_DEVICE = { staleTime: 0, refetchOnMount: "always", networkMode: "always" } as const;

const onlyBegun = (statuses: DayStatuses): DayStatuses =>
  new Map([...statuses].filter(([, { status }]) => status === "inProgress"));

/** Whose workouts count: a client's, for null nobody's, and one's own where it isn't said. */
export type WorkoutsOf = string | null | undefined;

interface StatusOptions {
  enabled?: boolean;
  clientId?: WorkoutsOf;
}

const NO_STATUSES: DayStatuses = new Map();

/**
 * Where each day of a program stands, and the one to train. Until the workouts done have been read, only days in
 * progress have a status; `logs` says how the reading stands. Which workouts someone else has begun isn't known.
 */
export function useProgramDayStatuses(
  routines: readonly Routine[] | null | undefined,
  { enabled: isWanted = true, clientId }: StatusOptions = {},
) {
  const enabled = isWanted && clientId !== null;
  const isOwn = clientId === undefined;
  const { userId } = useClientUserScope();
  const dateIso = useToday();
  const { reading: done } = useWorkoutsOrKept({ limit: LOGS, ...(clientId && { clientId }) }, { enabled });
  const logs = useReadings({ done });
  const begun = useRead(
    queryKeys.workoutDrafts(userId, dateIso),
    () => listDraftRoutineIds({ clientId: userId, dateIso }),
    { ...FROM_DEVICE, enabled: enabled && isOwn && userId !== null },
  );
  // A workout names its day by the id that the server knows, which a list read before hasn't got yet.
  const idHere = (id: string) => idAmong(recordsIn(routines), id);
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

/** The workout of this routine, or of one day of it, that is under way today. */
export function useWorkoutBegun(routineId: string | null | undefined, dayOfWeek?: number | null) {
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

export const useHasWorkoutDraft = (...workout: Parameters<typeof useWorkoutBegun>): boolean =>
  useWorkoutBegun(...workout) !== null;

/** The day of a weekly workout that was begun today, whichever is planned; null when none was. Undefined: not known yet. */
export function useWorkoutDayBegun(routineId: string | null | undefined): number | null | undefined {
  const { userId } = useClientUserScope();
  const dateIso = useToday();
  const day = useRead(
    queryKeys.workoutDayBegun(userId, dateIso, routineId),
    async () => (await loadWorkoutDraft({ clientId: userId, routineId, dateIso }))?.dayOfWeek ?? null,
    { ...FROM_DEVICE, needs: [userId, routineId] },
  );
  return day.isLoading ? undefined : (day.data ?? null);
}

/** The day that is under way today, whether or not its program or week still has it. */
export function useDayBegun() {
  const { userId } = useClientUserScope();
  const dateIso = useToday();
  return useRead(queryKeys.dayBegun(userId, dateIso), () => loadBegunDay({ clientId: userId, dateIso }), {
    ...FROM_DEVICE,
    needs: [userId],
  });
}
