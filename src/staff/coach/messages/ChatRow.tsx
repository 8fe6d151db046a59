import { useI18n } from "@/i18n/provider";
import { ThreadLines } from "@/messages/ThreadLines";
import { Pressable } from "@/ui/Pressable";
import { InitialsAvatar } from "../../chat/InitialsAvatar";
import type { Chat } from "./chats";

interface ChatRowProps {
  chat: Chat;
  onOpen: (clientId: string) => void;
}

export function ChatRow({ chat, onOpen }: ChatRowProps) {
  const { t } = useI18n();
  const { id, name, client, conversation } = chat;
  const preview = conversation ? conversation.latestMessage?.content : client.email;
  return (
    <Pressable
      pressScale="none"
      onPress={() => onOpen(id)}
      className="-outline-offset-2 min-h-72 flex-row items-center gap-12 border-border border-b py-10 active:bg-m-action"
    >
      <InitialsAvatar name={name} size={44} />
      <ThreadLines
        name={name}
        lastAt={chat.lastAt || null}
        preview={preview || t("adminx.noMessagesYet")}
        unread={conversation?.unreadCount ?? 0}
      />
    </Pressable>
  );
}
