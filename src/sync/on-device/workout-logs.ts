import { editTime } from "@/data/device/edit-times";
import { getRecord, listRecords, newLocalId, putRecord, removeRecord } from "@/data/device/records";
import { serially } from "@/data/serially";
import { buildMusculatureStatus } from "@/domain/day/muscle-groups";
import { latestWorkouts } from "@/domain/training/exercise-history";
import type { WorkoutLog } from "@/domain/training/records";
import { musclesWorkedIn } from "@/domain/training/session-muscles";
import { isoNow } from "@/platform/clock";
import { envelope } from "./envelope";
import { applyLimit, type ListParams } from "./lists";

/** Sorted by `latestWorkouts`, since workouts from the server have no `date`. */
export async function listWorkoutLogs(params?: ListParams) {
  const logs = latestWorkouts(await listRecords<WorkoutLog>("workoutLog")).map(({ log }) => log);
  return envelope(applyLimit(logs, params));
}

export async function createWorkoutLog(body: WorkoutLog) {
  const log: WorkoutLog = {
    ...body,
    id: newLocalId("workoutLog"),
    date: body.date || isoNow(),
    status: body.status || "in_progress",
    exercises: body.exercises ?? [],
    createdAt: isoNow(),
    local: true,
  };
  return envelope(await putRecord("workoutLog", log.id ?? "", log));
}

const changeWorkout = async (id: string, changes: object) =>
  envelope(
    await serially(`workoutLog ${id}`, async () => {
      const log = await getRecord<WorkoutLog>("workoutLog", id);
      if (!log) throw new Error("Workout log not found on this device");
      return putRecord("workoutLog", id, { ...log, ...changes, id, updatedAt: editTime(log) });
    }),
  );

export const updateWorkoutLog = changeWorkout;

export const completeWorkoutLog = (id: string, changes: object) =>
  changeWorkout(id, { ...changes, status: "completed", completedAt: isoNow() });

export async function deleteWorkoutLog(id: string) {
  await removeRecord("workoutLog", id);
  return envelope({ id });
}

export async function musculatureStatus() {
  const done = (await listRecords<WorkoutLog>("workoutLog")).filter(
    (log) => log.isCompleted === true || log.status === "completed",
  );
  return envelope(
    buildMusculatureStatus(
      done.map((log) => ({
        workoutDate: log.workoutDate || log.completedAt || log.date,
        exercises: musclesWorkedIn(log.exercises),
      })),
    ),
  );
}
