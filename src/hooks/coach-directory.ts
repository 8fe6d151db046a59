import { isGenuineNetworkError } from "@/data/device/failure-kinds";
import { coaches } from "@/data/server/endpoints/coaches";
import { queryKeys } from "@/data/server/query-keys";
import type { CoachDirectory } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { inRecord } from "@/sync/cache/in-reply";
import { useRead } from "./core/read";
import type { ReadOptions } from "./core/read-options";
import { useOptimisticWrite, useWrite, type WriteOptions } from "./core/write";

const DIRECTORY = [queryKeys.coachesListAll];

export const useCoachesList = (params?: object, options?: ReadOptions) =>
  useRead(queryKeys.coachesList(params), () => coaches.list(params), options);

/** After a lost response the directory tells whether the request has arrived. */
async function requestOnce(coachId: string): Promise<unknown> {
  try {
    return await coaches.request(coachId);
  } catch (error) {
    const reply = isGenuineNetworkError(error) ? await coaches.list().catch(() => null) : null;
    const status = unwrap(reply)?.existingCoachStatus;
    if (status?.status !== "pending") throw error;
    return status;
  }
}

export const useRequestCoach = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: requestOnce,
      // A request whose answer got lost may have arrived.
      settled: [...DIRECTORY, queryKeys.me],
    },
    options,
  );

export interface CoachLike {
  coachId: string;
  liked: boolean;
}

const withLike =
  ({ coachId, liked }: CoachLike) =>
  (directory: CoachDirectory): CoachDirectory => {
    const others = (directory.likedCoachIds ?? []).filter((id) => id !== coachId);
    return { ...directory, likedCoachIds: liked ? [...others, coachId] : others };
  };

export const useToggleCoachLike = (options?: WriteOptions<CoachLike>) =>
  useOptimisticWrite(
    {
      patch: (cache, like: CoachLike) => cache.update(queryKeys.coachesListAll, inRecord(withLike(like))),
      write: ({ coachId, liked }) => (liked ? coaches.like(coachId) : coaches.unlike(coachId)),
      refresh: DIRECTORY,
    },
    options,
  );
