import { useEffect, useEffectEvent } from "react";
import { failureText } from "@/data/device/failure-text";
import { unwrap } from "@/domain/replies";
import { useEnsureConversation } from "@/hooks/messages/conversations";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import type { Chat } from "./chats";

/**
 * The conversation with one client. The list may be stale or lack it, so each opened chat asks the server, which
 * creates the conversation if there is none, or refuses. The request belongs to the chat, so that a late response can't
 * affect another one.
 */
export function useConversation({ id, conversation: listed, hasLeft }: Chat, onFailed: () => void) {
  const { t } = useI18n();
  const { mutate, data, isPending } = useEnsureConversation();

  const tell = useEffectEvent((error: Error) => {
    if (listed) return;
    toast.error(failureText(error, t("chat.openFailed")));
    onFailed();
  });
  const ask = () => mutate({ recipientId: id }, { onError: (error) => tell(error) });
  const begin = useEffectEvent(() => {
    if (!hasLeft || !listed) ask();
  });
  useEffect(() => begin(), []);

  const answered = data ? unwrap(data) : null;
  // The listed one has the unread count.
  const conversation = answered?.id && answered.id !== listed?.id ? answered : listed;
  return { conversation, isComing: isPending && !conversation, ask: hasLeft ? undefined : ask };
}
