import type { UseQueryResult } from "@tanstack/react-query";
import { recordsImported } from "@/data/device/move-to-phone";
import { listRecords } from "@/data/device/records";
import { queryKeys } from "@/data/server/query-keys";
import type { Measurement } from "@/domain/day/records";
import {
  type ClientProgress,
  type ProgressView,
  progressFromRecords,
  progressView,
} from "@/domain/health/progress";
import type { Reply } from "@/domain/replies";
import type { WorkoutLog } from "@/domain/training/records";
import { now } from "@/platform/clock";
import { memoizeByIdentity } from "../core/memoize";
import { useRead } from "../core/read";
import { useClientProgress } from "../staff/coach-clients";
import { useDataStorageMode } from "../storage/storage-mode";

type ProgressReply = Reply<Partial<ClientProgress>>;

/** The signed-in client's progress, computed from the records on this device. */
export async function loadDeviceProgress(): Promise<ClientProgress> {
  // A move may still be importing them.
  await recordsImported();
  const [measurements, workoutLogs] = await Promise.all([
    listRecords<Measurement>("measurement"),
    listRecords<WorkoutLog>("workoutLog"),
  ]);
  return progressFromRecords(measurements, workoutLogs, new Date(now()));
}

// Memoised: merging two years of measurements takes a moment, and several parts of a screen need them.
const viewOf = memoizeByIdentity(progressView);
const NOTHING_READ = progressView(null);

export interface ProgressScreenData extends ProgressView {
  progressQuery: UseQueryResult<ProgressReply, Error>;
  showLoading: boolean;
}

/** A client's measurements by day, workouts and summary. `ownData`: they are those of the signed-in client. */
export function useProgressScreenData(
  clientId: string | null | undefined,
  { enabled = true, ownData = false }: { enabled?: boolean; ownData?: boolean } = {},
): ProgressScreenData {
  const isOnDevice = useDataStorageMode().isLocal && ownData;
  const isAsked = enabled && Boolean(clientId);
  const onServer = useClientProgress(clientId, { enabled: isAsked && !isOnDevice });
  const onDevice = useRead([...queryKeys.clientProgress(clientId), "device"], loadDeviceProgress, {
    enabled: isAsked && isOnDevice,
    refetchOnMount: "always",
  });
  const progressQuery = isOnDevice ? onDevice : onServer;
  const { data } = progressQuery;
  return {
    ...(data ? viewOf(data) : NOTHING_READ),
    progressQuery,
    // Before the first response, the cache may only hold a weight that was just logged.
    showLoading: progressQuery.isPending,
  };
}
