import type { CoachProfile } from "@/domain/records";
import { asArray, statsPayload } from "@/domain/replies";
import { useCoachesList, useToggleCoachLike } from "@/hooks/coach-directory";
import { useQueryStatus } from "@/hooks/query-status";

const EVERYWHERE = { globalOnly: true };

/** The public directory, with what the client has liked in it. */
export function useDirectory(open: boolean) {
  // Always refetched: a coach may have answered since, and after a refusal the client can ask again.
  const directory = useCoachesList(EVERYWHERE, { enabled: open, staleTime: 0 });
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ directory });
  const { mutate: toggleLike } = useToggleCoachLike({ tellFailure: "findCoach.likeFailed" });

  const { coaches, likedCoachIds, existingCoachStatus } = statsPayload(directory.data);
  const likedIds = asArray(likedCoachIds);
  return {
    isFailed,
    isUnknown,
    isRetrying,
    retry,
    coaches: asArray(coaches).filter(({ id }) => id),
    likedCount: likedIds.length,
    isLiked: ({ id = "" }: CoachProfile) => likedIds.includes(id),
    setLiked: ({ id = "" }: CoachProfile, liked: boolean) => toggleLike({ coachId: id, liked }),
    /** "pending" while a coach has yet to answer, another text when the client has one, null for neither. */
    coachStatus: existingCoachStatus ? (existingCoachStatus.status ?? "") : null,
  };
}

export type Directory = ReturnType<typeof useDirectory>;
