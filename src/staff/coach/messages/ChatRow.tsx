import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { timeOf } from "@/messages/chat/message-time";
import { ALIGN_TO_START } from "@/platform/layout-direction";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { InitialsAvatar } from "../../chat/InitialsAvatar";
import type { Chat } from "./chats";

const TO_START = { textAlign: ALIGN_TO_START };

interface ChatRowProps {
  chat: Chat;
  onOpen: (clientId: string) => void;
}

export function ChatRow({ chat, onOpen }: ChatRowProps) {
  const { t, locale } = useI18n();
  const { id, name, client, conversation } = chat;
  const unread = conversation?.unreadCount ?? 0;
  const preview = conversation ? conversation.latestMessage?.content : client.email;
  return (
    <Pressable
      pressScale="none"
      onPress={() => onOpen(id)}
      className="-outline-offset-2 min-h-72 flex-row items-center gap-12 border-border border-b py-10 active:bg-m-action"
    >
      <InitialsAvatar name={name} size={44} />
      <View className="min-w-0 flex-1 gap-2">
        <View className="flex-row items-center gap-8">
          <Text numberOfLines={1} className="min-w-0 flex-1 font-semibold text-16" style={TO_START}>
            {name}
          </Text>
          <Text tone="secondary" className="text-12">
            {timeOf(chat.lastAt || null, locale)}
          </Text>
        </View>
        <View className="flex-row items-center gap-8">
          <Text tone="secondary" numberOfLines={1} className="min-w-0 flex-1 text-14">
            {preview || t("adminx.noMessagesYet")}
          </Text>
          {unread > 0 ? (
            <View className="h-20 min-w-20 items-center justify-center rounded-full bg-m-primary px-6">
              <Text tone="inherit" className="font-semibold text-12 text-m-on-primary">
                {unread}
              </Text>
            </View>
          ) : null}
        </View>
      </View>
    </Pressable>
  );
}
