import { syncedServerIdFor } from "@/data/device/outbox";
import { type DeviceRoutine, recordOrNull } from "@/data/device/programs/server-programs";
import { getRecord } from "@/data/device/records";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import type { RequestOptions } from "@/data/server/api";
import { routines } from "@/data/server/endpoints/routines";
import { workoutLogs } from "@/data/server/endpoints/workout-logs";
import { buildMusculatureStatus, mergeMusculature } from "@/domain/day/muscle-groups";
import type { MusculatureStatus, WorkoutLog } from "@/domain/training/records";
import { musclesWorkedIn } from "@/domain/training/session-muscles";
import { inList, inRecord } from "../cache/in-reply";
import type { CacheEditor } from "../cache/optimistic-updates";
import type { QueuedEntry } from "./outbox-row";
import { isRecord, withOptimistic, withServerRecord } from "./record-ids";

/** The server knows some of these ids: those that were uploaded by a move. */
const isMadeOnPhone = (planId: string | null | undefined): boolean => Boolean(planId?.startsWith("local-"));

/** A plan created offline isn't uploaded by this queue. Its workouts wait for it. */
export async function hasPlanArrived({ routineId }: WorkoutLog): Promise<boolean> {
  if (!routineId || !isMadeOnPhone(routineId) || isLocalStorageMode()) return true;
  const plan = await getRecord<DeviceRoutine>("routine", routineId);
  // An uploaded plan may stay `local` a while longer, until the order of its program has arrived, too.
  return !plan?.local || (await syncedServerIdFor(routineId)) === plan.serverId;
}

/** The id by which the server knows the plan of a workout; null for one that is gone. */
async function sentPlanId({ routineId }: WorkoutLog, options: RequestOptions): Promise<string | null> {
  if (!routineId || !isMadeOnPhone(routineId)) return routineId ?? null;
  const serverId = await syncedServerIdFor(routineId);
  return serverId ?? (await recordOrNull(routines.get(routineId, options)))?.id ?? null;
}

/** The names of plan and exercises are only for the phone: the server has them. */
export async function sendWorkout(log: WorkoutLog, options: RequestOptions) {
  const { routine: _routine, ...fields } = log;
  const exercises = fields.exercises?.map(({ exercise: _exercise, ...row }) => row);
  return workoutLogs.create({ ...fields, routineId: await sentPlanId(log, options), exercises }, options);
}

export const isSameWorkout = (stored: WorkoutLog, log: WorkoutLog): boolean =>
  new Date(stored.workoutDate ?? 0).getTime() === new Date(log.workoutDate ?? 0).getTime() &&
  (isMadeOnPhone(log.routineId) || (stored.routineId ?? null) === (log.routineId ?? null));

/** Changes the workouts wherever they show: in their lists and in the progress of a client, or of all. */
function inWorkouts(
  cache: CacheEditor,
  change: (logs: WorkoutLog[]) => WorkoutLog[],
  clientId?: string,
): void {
  cache.update(["workout-logs", "list", ...(clientId ? [{ clientId }] : [])], inList(change));
  cache.update(
    ["clients", "progress", ...(clientId ? [clientId] : [])],
    inRecord((progress: { workoutLogs?: WorkoutLog[] | null }) =>
      progress.workoutLogs ? { ...progress, workoutLogs: change(progress.workoutLogs) } : progress,
    ),
  );
}

/** Shows a workout among those done, and its muscles as tired. */
export function showWorkout(cache: CacheEditor, log: WorkoutLog, entry: QueuedEntry): void {
  const clientId = log.clientId ?? entry.ownerId;
  const shown = { ...log, id: entry.id, createdAt: entry.createdAt };
  inWorkouts(
    cache,
    (logs) => withOptimistic(logs, shown, entry, (stored) => isSameWorkout(stored, log)),
    clientId,
  );
  if (clientId !== entry.ownerId) return;
  const { workoutDate, exercises } = log;
  const trained = buildMusculatureStatus([{ workoutDate, exercises: musclesWorkedIn(exercises) }]);
  cache.update(
    ["platform", "musculature", "me"],
    inRecord((status: MusculatureStatus) => mergeMusculature(status, trained)),
  );
}

export const replaceWorkout = (cache: CacheEditor, { id }: QueuedEntry, saved: WorkoutLog | null): void =>
  inWorkouts(cache, (logs) => withServerRecord(logs, id, saved));

export const showWorkoutUpdate = (cache: CacheEditor, id: string, fields: object): void =>
  inWorkouts(cache, (logs) => logs.map((log) => (isRecord(id)(log) ? { ...log, ...fields } : log)));
