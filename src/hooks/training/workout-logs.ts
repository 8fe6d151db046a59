import { listOutbox, syncedServerIdFor } from "@/data/device/outbox";
import { workoutLogs } from "@/data/server/endpoints/workout-logs";
import { queryKeys } from "@/data/server/query-keys";
import type { WorkoutLog } from "@/domain/training/records";
import { REFRESH } from "@/sync/cache/refresh";
import { mutateWithOutbox, type WaitingWriteOptions } from "@/sync/mutate-with-outbox";
import { localAware } from "@/sync/on-device/local-aware";
import * as deviceWorkouts from "@/sync/on-device/workout-logs";
import { useOwnRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useWrite, type WriteOptions } from "../core/write";

interface LogParams {
  clientId?: string;
  limit?: number;
  take?: number;
}

/** Completed workouts, on the server or on this device. */
export const trainingRepository = {
  listWorkoutLogs: (params: LogParams) =>
    localAware(
      () => workoutLogs.list(params),
      () => deviceWorkouts.listWorkoutLogs(params),
    )(),
  completeWorkout: (id: string, body: object): Promise<unknown> =>
    localAware(
      () => workoutLogs.complete(id, body),
      () => deviceWorkouts.completeWorkoutLog(id, body),
    )(),
  createWorkoutLog: (body: WorkoutLog, options?: WaitingWriteOptions) =>
    mutateWithOutbox("workoutLogs.create", body, options),
  updateWorkoutLog: (id: string, body: object) => mutateWithOutbox("workoutLogs.update", { id, body }),
  /** Updates a workout that was saved offline, by the id of its outbox entry: that may be queued or sent by now. */
  amendQueuedWorkoutLog: async (entryId: string, body: object): Promise<unknown> => {
    const isWaiting = (await listOutbox()).some(({ id }) => id === entryId);
    const id = isWaiting ? entryId : await syncedServerIdFor(entryId);
    if (!id) throw new Error("This workout is not known any more");
    return mutateWithOutbox("workoutLogs.update", { id, body });
  },
  deleteWorkoutLog: (id: string): Promise<unknown> =>
    localAware(
      () => workoutLogs.remove(id),
      () => deviceWorkouts.deleteWorkoutLog(id),
    )(),
};

export const useWorkoutLogs = (params?: LogParams, options?: ReadOptions) =>
  useOwnRead(queryKeys.workoutLogs, trainingRepository.listWorkoutLogs, params, {
    field: "clientId",
    ...options,
  });

// Ready for use: no screen needs it yet.
export const useWorkoutPosts = (params?: LogParams, options?: ReadOptions) =>
  useOwnRead(queryKeys.workoutPosts, workoutLogs.posts, params, { field: "clientId", ...options });

interface NewWorkoutLog extends WaitingWriteOptions {
  log: WorkoutLog;
}

export const useCreateWorkoutLog = (options?: WriteOptions<NewWorkoutLog>) =>
  useWrite(
    { write: ({ log, ...way }: NewWorkoutLog) => trainingRepository.createWorkoutLog(log, way) },
    options,
  );

export const useUpdateWorkoutLog = (
  options?: WriteOptions<{ id?: string | null; outboxEntryId?: string | null; body: object }>,
) =>
  useWrite(
    {
      write: ({
        id,
        outboxEntryId,
        body,
      }: {
        id?: string | null;
        outboxEntryId?: string | null;
        body: object;
      }) =>
        id
          ? trainingRepository.updateWorkoutLog(id, body)
          : trainingRepository.amendQueuedWorkoutLog(outboxEntryId ?? "", body),
    },
    options,
  );

// Ready for use: no screen needs it yet.
export const useCompleteWorkout = (options?: WriteOptions<{ id: string; body: object }>) =>
  useWrite(
    { write: ({ id, body }) => trainingRepository.completeWorkout(id, body), refresh: REFRESH.workouts },
    options,
  );
