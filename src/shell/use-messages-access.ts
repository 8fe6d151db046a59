import { useState } from "react";
import { asArray, unwrap } from "@/domain/replies";
import { useMe } from "@/hooks/me";
import { useConversations } from "@/hooks/messages/conversations";

/** Why a client may be in Messages: for their coach or, if they have none, for a company that writes to them. */
type Reason = "coach" | "company";

/**
 * Controls access to Messages. A client without a coach gets there only by a company's notification. If the coaching
 * ends meanwhile, the client is led to the Day tab, which says so.
 */
export function useMessagesAccess(isInMessages: boolean) {
  const me = useMe();
  const hasCoach = Boolean(unwrap(me.data)?.hasCoach);
  // Waits for the fetch: the cached user may be older than the coach whose first message was tapped.
  const isKnown = me.isFetched && !me.isFetching;
  const list = useConversations(hasCoach ? undefined : { enabled: isInMessages, staleTime: 0 });
  const conversations = asArray(list.data);

  // Kept until the client leaves: a cleared chat is replaced, and missing for a moment.
  const [held, hold] = useState<Reason | null>(null);
  const found = () => {
    if (!isKnown) return null;
    if (hasCoach) return "coach";
    return conversations.some(({ companyId }) => companyId) ? "company" : null;
  };
  const reason = isInMessages ? (held ?? found()) : null;
  if (reason !== held) hold(reason);

  const hasNoReasonLeft = reason === "coach" || (reason === null && list.isSuccess && !list.isFetching);
  return {
    conversations,
    isLetIn: hasCoach || reason === "company",
    mustLeave: isInMessages && isKnown && !hasCoach && hasNoReasonLeft,
  };
}
