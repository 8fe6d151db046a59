import { useEffect, useEffectEvent, useRef } from "react";
import type { Conversation } from "@/domain/messages/records";
import type { CurrentUser } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { useMe } from "@/hooks/me";
import { useEnsureConversation } from "@/hooks/messages/conversations";

interface CoachThread {
  coach: CurrentUser["coach"];
  /** Undefined until loaded. */
  threads: readonly Conversation[] | undefined;
  isInView: boolean;
  /** The conversation is being cleared: then `beginAnew` creates the next one. */
  isPaused: boolean;
}

/**
 * Clearing a chat deletes it on both sides, and without one the client couldn't write to the coach any more. So a
 * missing conversation is created again, with one try each time Messages comes into view.
 */
export function useCoachThread({ coach, threads, isInView, isPaused }: CoachThread) {
  const coachId = coach?.id;
  const thread = threads?.find(
    ({ companyId, otherUser }) => !companyId && (!coachId || otherUser?.id === coachId),
  );
  const isMissing = Boolean(threads && !thread && coachId);

  // A refusal may mean that the coach has ended the coaching, so `me` is refetched.
  const { refetch: readMe } = useMe();
  const { mutate: begin, mutateAsync, isError } = useEnsureConversation({ onError: () => void readMe() });
  // The conversation is also missing if the company has assigned another coach, so `me` is refetched first. If the
  // former coach was the owner, the server wouldn't refuse a new conversation, and client and owner would write in
  // different ones: this one and the gym's.
  const beginWithCoach = useEffectEvent(async (recipientId: string) => {
    const { data } = await readMe();
    if (unwrap(data)?.coach?.id === recipientId) begin({ recipientId });
  });
  // The coach of the last try, because another one gets a try, too.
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
    /** The conversation is being created. */
    isComing: isMissing && !isError,
    /** Creates the conversation again. Resolves when that has succeeded or failed. */
    beginAnew: async () => {
      if (coachId) await mutateAsync({ recipientId: coachId }).catch(() => undefined);
    },
  };
}

/** Creates the gym's conversation again. Only the cleared one tells who writes there for the gym. */
export function useBeginGymThread() {
  const { mutateAsync } = useEnsureConversation();
  return async ({ otherUser }: Conversation) => {
    if (otherUser?.id)
      await mutateAsync({ recipientId: otherUser.id, scope: "company" }).catch(() => undefined);
  };
}
