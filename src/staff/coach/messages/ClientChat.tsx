import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { changeDraft } from "@/data/device/pending-messages";
import { withRequestedText } from "@/domain/messages/pending";
import { personAsReader } from "@/domain/messages/records";
import { useClosesWithPage } from "@/frame/page/use-closes-with-page";
import { useDeleteConversation } from "@/hooks/messages/conversations";
import { useRefetchClientsOnRefusal } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { ChatThread } from "@/messages/chat/ChatThread";
import { useIsAppVisible } from "@/platform/lifecycle/visibility";
import { AboveKeyboard } from "@/ui/AboveKeyboard";
import { useBackKey } from "@/ui/back-key";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { useAdminImmersive } from "../../frame/screen-header";
import { ChatHeader } from "./ChatHeader";
import type { Chat } from "./chats";
import { useConversation } from "./use-conversation";

interface ClientChatProps {
  chat: Chat;
  /** The coach's id. */
  me: string;
  /** Adds a check-in greeting to the draft. */
  isCheckIn: boolean;
  onGreeted: () => void;
  onClose: () => void;
}

/** The chat with one client. The client's id has to be its `key`, so that no state of another chat is left. */
export function ClientChat({ chat, me, isCheckIn, onGreeted, onClose }: ClientChatProps) {
  const { t } = useI18n();
  const { id, name, client, hasLeft } = chat;
  const isFocused = useIsFocused();
  const isAppVisible = useIsAppVisible();
  const [isClearing, setIsClearing] = useState(false);
  const { conversation, isComing, ask } = useConversation(chat, onClose);
  const clear = useDeleteConversation({
    onSuccess: () => toast.success(t("chat.clearSuccess")),
    onError: (error) => toast.error(failureText(error, t("chat.clearError"))),
  });

  useRefetchClientsOnRefusal({ id, workspace: "coach", page: "chat" });
  useAdminImmersive(true);
  useBackKey(isFocused, () => {
    onClose();
    return true;
  });
  useClosesWithPage({ open: isClearing, stays: clear.isPending, onClose: () => setIsClearing(false) });

  const greet = useEffectEvent(() => {
    const [firstName = ""] = (client.name ?? "").trim().split(/\s+/);
    const greeting = t("mobile.staff.checkInDraft", { name: firstName });
    if (!hasLeft) changeDraft(me, personAsReader(id), (draft) => withRequestedText(draft, greeting));
    onGreeted();
  });
  useEffect(() => {
    if (isCheckIn) greet();
  }, [isCheckIn]);

  return (
    <View className="flex-1">
      <AboveKeyboard>
        <ChatHeader
          name={name}
          email={client.email || conversation?.otherUser?.email}
          onBack={onClose}
          onClear={conversation ? () => setIsClearing(true) : undefined}
        />
        <ChatThread
          conversation={conversation}
          reader={personAsReader(id)}
          me={me}
          isInView={isFocused && isAppVisible && !isClearing}
          isComing={isComing}
          askAnew={ask}
          closed={hasLeft ? t("app.day.coachingEnded.title", { name }) : undefined}
          emptyIcon="ph-chat-circle-dots"
          emptyText={t("adminx.noMessagesYet")}
          composer={{ placeholder: t("chat.typeMessage") }}
        >
          <Text tone="secondary" className="text-center">
            {t("loading")}
          </Text>
        </ChatThread>
      </AboveKeyboard>
      <ConfirmDialog
        open={isClearing}
        destructive
        title={t("chat.clearConfirmTitle")}
        body={t("chat.clearConfirmBody", { name })}
        cancelLabel={t("cancel")}
        confirmLabel={t("chat.clearChat")}
        busy={clear.isPending}
        onConfirm={() => conversation && clear.mutate(conversation.id, { onSuccess: onClose })}
        onCancel={() => setIsClearing(false)}
      />
    </View>
  );
}
