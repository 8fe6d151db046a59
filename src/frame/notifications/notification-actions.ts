import type { QueryClient } from "@tanstack/react-query";
import type { useRouter } from "expo-router";
import { requestOpenConversation } from "@/data/device/conversation-requests";
import { MESSAGE_REPLY_ACTION } from "@/data/server/push";
import { queryKeys } from "@/data/server/query-keys";
import { isSilentFailure, sendMessage } from "@/hooks/messages/message-sending";
import type { Translate } from "@/i18n/translate";
import { notice } from "@/platform/notice";
import { billIdFromNotificationUrl, requestOpenBill } from "./bill-requests";
import { goFromNotification } from "./notification-navigation";
import type { NotificationTarget } from "./notification-targets";

interface Context {
  router: Pick<ReturnType<typeof useRouter>, "push">;
  queryClient: QueryClient;
  t: Translate;
  /** The sender of a reply. No other account sends it. */
  userId?: string;
}

/** The path of a URL within the app. */
function routeFromUrl(url: unknown): string {
  if (url === undefined || url === null || url === "") return "/day";
  if (typeof url !== "string") return "/day";
  if (!url.startsWith("http")) return url.startsWith("/") ? url : `/${url}`;
  try {
    const { pathname, search } = new URL(url);
    return pathname + search;
  } catch {
    return "/day";
  }
}

/** Does what a tapped or answered notification asks for: reply, conversation, page, bill, in this order. */
export function performNotificationAction(
  { url, actionId, inputValue, conversationId, billId }: NotificationTarget,
  { router, queryClient, t, userId }: Context,
): void {
  if (actionId === MESSAGE_REPLY_ACTION && conversationId && inputValue && userId) {
    // The thread opens meanwhile. If sending fails, the text is back in the draft there.
    sendMessage({ conversationId, content: inputValue, senderId: userId }, queryClient)
      .then(() => queryClient.invalidateQueries({ queryKey: queryKeys.messagesConversations() }))
      .catch((error) => {
        if (!isSilentFailure(error)) notice.error(t("app.messages.notification.replyFailed"));
      });
  }
  goFromNotification(() => {
    if (conversationId) requestOpenConversation(conversationId);
    router.push(routeFromUrl(url) as Parameters<typeof router.push>[0]);
    requestOpenBill(billId || billIdFromNotificationUrl(url));
  });
}

const RTL = /[\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFF]/;
const LETTER = /[\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFFA-Za-z\u00C0-\u024F\u0370-\u03FF\u0400-\u04FF]/;

/** The direction of a text by its first letter; null when it has none. */
export function textDirectionFor(text: unknown): "rtl" | "ltr" | null {
  const letter = LETTER.exec(String(text ?? ""))?.[0];
  if (!letter) return null;
  return RTL.test(letter) ? "rtl" : "ltr";
}
