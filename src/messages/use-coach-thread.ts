import { useEffect, useEffectEvent, useRef } from "react";
import type { Conversation } from "@/domain/messages/records";
import type { CurrentUser } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { useMe } from "@/hooks/me";
import { useEnsureConversation } from "@/hooks/messages/conversations";

interface CoachThread {
  coach: CurrentUser["coach"];
  /** Undefined until they have been read. */
  threads: readonly Conversation[] | undefined;
  isInView: boolean;
  /** Somebody else sees to it just now. */
  isPaused: boolean;
}

/**
 * A cleared chat is gone, on both sides, and without one a client could not write to the coach any more. So a missing
 * one is begun anew, with one try each time Messages comes into view.
 */
export function useCoachThread({ coach, threads, isInView, isPaused }: CoachThread) {
  const coachId = coach?.id;
  const thread = threads?.find(
    ({ companyId, otherUser }) => !companyId && (!coachId || otherUser?.id === coachId),
  );
  const isMissing = Boolean(threads && !thread && coachId);

  // It may be refused because the coach has ended the coaching, which this phone has yet to hear.
  const { refetch: readMe } = useMe();
  const { mutate: begin, mutateAsync, isError } = useEnsureConversation({ onError: () => void readMe() });
  // A chat is missing, too, when the company has given its client to another coach. Where the owner was the coach, nobody
  // would refuse a new one with them, and the two would write past each other: there, and in the gym's.
  const beginWithCoach = useEffectEvent(async (recipientId: string) => {
    const { data } = await readMe();
    if (unwrap(data)?.coach?.id === recipientId) begin({ recipientId });
  });
  // The other coach gets a try too.
  const tried = useRef<string>(undefined);
  useEffect(() => {
    if (!isInView || !isMissing) tried.current = undefined;
    else if (coachId && tried.current !== coachId && !isPaused) {
      tried.current = coachId;
      void beginWithCoach(coachId);
    }
  }, [isInView, isMissing, isPaused, coachId]);

  return {
    thread,
    /** It will be there in a moment. */
    isComing: isMissing && !isError,
    /** Ends when the new one is there, or that has failed. */
    beginAnew: async () => {
      if (coachId) await mutateAsync({ recipientId: coachId }).catch(() => undefined);
    },
  };
}

/** The same for the gym's. Only the cleared one tells who writes there for the gym. */
export function useBeginGymThread() {
  const { mutateAsync } = useEnsureConversation();
  return async ({ otherUser }: Conversation) => {
    if (otherUser?.id)
      await mutateAsync({ recipientId: otherUser.id, scope: "company" }).catch(() => undefined);
  };
}
