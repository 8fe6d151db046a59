import { useState } from "react";
import { asArray, unwrap } from "@/domain/replies";
import { useMe } from "@/hooks/me";
import { useConversations } from "@/hooks/messages/conversations";

/** Why somebody is in Messages: for their coach, or for a company that writes to them though they have none. */
type Reason = "coach" | "company";

/**
 * Who may be in Messages. A client without a coach is led there by a company's notification alone, and one whose coaching
 * ends meanwhile hears of that on the Day tab.
 */
export function useMessagesDoor(isInMessages: boolean) {
  const me = useMe();
  const hasCoach = Boolean(unwrap(me.data)?.hasCoach);
  // What the phone remembers may be older than the coach whose first message was tapped.
  const isKnown = me.isFetched && !me.isFetching;
  const list = useConversations(hasCoach ? undefined : { enabled: isInMessages, staleTime: 0 });
  const conversations = asArray(list.data);

  // It holds until they go: a cleared chat is begun anew, and missing for a moment.
  const [held, hold] = useState<Reason | null>(null);
  const found = () => {
    if (!isKnown) return null;
    if (hasCoach) return "coach";
    return conversations.some(({ companyId }) => companyId) ? "company" : null;
  };
  const reason = isInMessages ? (held ?? found()) : null;
  if (reason !== held) hold(reason);

  const isChatless = reason === "coach" || (reason === null && list.isSuccess && !list.isFetching);
  return {
    conversations,
    isLetIn: hasCoach || reason === "company",
    mustLeave: isInMessages && isKnown && !hasCoach && isChatless,
  };
}
