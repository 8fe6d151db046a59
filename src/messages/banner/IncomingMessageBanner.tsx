import { router } from "expo-router";
import { useEffect, useEffectEvent, useRef } from "react";
import { getOpenConversationId, requestOpenConversation } from "@/data/device/conversation-requests";
import { conversationWithNewMessage, type LatestMessages, latestOf } from "@/domain/messages/incoming";
import { asArray } from "@/domain/replies";
import { goFromNotification } from "@/frame/notifications/notification-navigation";
import { useCurrentUser } from "@/hooks/me";
import { useConversations } from "@/hooks/messages/conversations";
import { useI18n } from "@/i18n/provider";
import { useIsAppVisible } from "@/platform/lifecycle/visibility";
import { toast } from "@/ui/notices/toast";
import { threadDisplayName } from "../chat/thread-name";
import { MessageCard } from "./MessageCard";

const POLL_MS = 15_000;
const SHOWN_MS = 6000;

const openConversation = (id: string) =>
  goFromNotification(() => {
    requestOpenConversation(id);
    router.push({ pathname: "/messages", params: { id } });
  });

/** Polls a client's conversations, and shows a notice for a new message anywhere in the app. */
export function IncomingMessageBanner({ enabled }: { enabled: boolean }) {
  const { t } = useI18n();
  const me = useCurrentUser()?.id;
  // A value, because a function for `refetchInterval` that stops the polling while the app is hidden wouldn't be called
  // again until something else fetches.
  const isAppVisible = useIsAppVisible();
  const { data } = useConversations({
    enabled: enabled && Boolean(me),
    refetchInterval: isAppVisible && POLL_MS,
  });

  const before = useRef<LatestMessages | null>(null);
  const shown = useRef<string | number | undefined>(undefined);
  const showNewest = useEffectEvent(() => {
    if (!me || data === undefined) return;
    const conversations = asArray(data);
    const conversation = conversationWithNewMessage(conversations, {
      before: before.current,
      me,
      open: getOpenConversationId(),
    });
    before.current = latestOf(conversations);
    if (!conversation) return;

    const { id, company, otherUser, latestMessage } = conversation;
    const { type = "text", content = "" } = latestMessage;
    const notice = `message ${latestMessage.id}`;
    const dismiss = () => void toast.dismiss(notice);
    if (shown.current) toast.dismiss(shown.current);
    shown.current = toast.custom(
      <MessageCard
        name={threadDisplayName(conversation, t)}
        image={company?.logoUrl || otherUser?.image}
        preview={type === "text" ? content : t("app.messages.banner.attachment")}
        onOpen={() => {
          dismiss();
          openConversation(id);
        }}
        onDismiss={dismiss}
      />,
      { id: notice, duration: SHOWN_MS },
    );
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new list is looked at once
  useEffect(() => showNewest(), [data, me]);

  return null;
}
