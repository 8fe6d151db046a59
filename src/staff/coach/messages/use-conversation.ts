import { useEffect, useEffectEvent } from "react";
import { unwrap } from "@/domain/replies";
import { failureText } from "@/hooks/failure-text";
import { useEnsureConversation } from "@/hooks/messages/conversations";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import type { Chat } from "./chats";

/**
 * The conversation with one client. The list may be old or not know it yet, so the server is asked for it when the chat
 * opens: it begins one where there is none, or says why not. Each chat asks for itself, so that an answer which comes
 * after it has closed counts for no other.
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
  // The list counts what is unread.
  const conversation = answered?.id && answered.id !== listed?.id ? answered : listed;
  return { conversation, isComing: isPending && !conversation, ask: hasLeft ? undefined : ask };
}
