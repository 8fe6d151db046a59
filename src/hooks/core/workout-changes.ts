import { syncedServerIdFor } from "@/data/device/outbox";
import { getRecord } from "@/data/device/records";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import type { RequestOptions } from "@/data/server/api";
import { workoutLogs } from "@/data/server/endpoints/workout-logs";
import type { WorkoutLog } from "@/domain/records";

const isMadeHere = (planId: string | null | undefined): boolean => Boolean(planId?.startsWith("local-"));

/** A plan that was made without a connection goes its own way to the server. Its workouts wait for that. */
export const hasPlanArrived = async ({ routineId }: WorkoutLog): Promise<boolean> =>
  !isMadeHere(routineId) || isLocalStorageMode() || (await getRecord("routine", routineId)) === null;

/** The id by which the server knows the plan of a workout; null for one that is gone. */
const sentPlanId = async ({ routineId = null }: WorkoutLog): Promise<string | null> =>
  routineId && isMadeHere(routineId) ? syncedServerIdFor(routineId) : routineId;

/** The server knows the names of plan and exercises; only the phone has to be told. */
export async function sendWorkout(log: WorkoutLog, options: RequestOptions): Promise<unknown> {
  const { routine: _routine, ...fields } = log;
  const exercises = fields.exercises?.map(({ exercise: _exercise, ...row }) => row);
  return workoutLogs.create({ ...fields, routineId: await sentPlanId(log), exercises }, options);
}

export const isSameWorkout = (stored: WorkoutLog, log: WorkoutLog): boolean =>
  new Date(stored.workoutDate ?? 0).getTime() === new Date(log.workoutDate ?? 0).getTime() &&
  (isMadeHere(log.routineId) || (stored.routineId ?? null) === (log.routineId ?? null));
