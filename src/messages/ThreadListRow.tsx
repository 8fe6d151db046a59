import { View } from "react-native";
import type { Conversation } from "@/domain/messages/records";
import { useI18n } from "@/i18n/provider";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { timeOf } from "./chat/message-time";
import { threadDisplayName } from "./chat/thread-name";
import { ThreadAvatar } from "./ThreadAvatar";

interface ThreadListRowProps {
  conversation: Conversation;
  onOpen: (id: string) => void;
}

export function ThreadListRow({ conversation, onOpen }: ThreadListRowProps) {
  const { t, locale } = useI18n();
  const { id, companyId, latestMessage, unreadCount = 0 } = conversation;
  const name = threadDisplayName(conversation, t);
  return (
    <Pressable
      onPress={() => onOpen(id)}
      className="w-full flex-row items-center gap-12 rounded-20 bg-surface-card p-14"
    >
      <ThreadAvatar isCompany={Boolean(companyId)} name={name} size={44} />
      <View className="min-w-0 flex-1 gap-2">
        <View className="flex-row items-center gap-8">
          <Text numberOfLines={1} className="min-w-0 flex-1 font-semibold text-16">
            {name}
          </Text>
          <Text tone="secondary" className="text-12">
            {timeOf(latestMessage?.createdAt, locale)}
          </Text>
        </View>
        <View className="flex-row items-center gap-8">
          <Text tone="secondary" numberOfLines={1} className="min-w-0 flex-1 text-14">
            {latestMessage?.content ||
              t(companyId ? "app.messages.companyThreadLabel" : "app.messages.coachThreadLabel")}
          </Text>
          {unreadCount > 0 ? (
            <View className="h-20 min-w-20 items-center justify-center rounded-full bg-m-primary px-6">
              <Text tone="inherit" className="font-semibold text-12 text-m-on-primary">
                {unreadCount}
              </Text>
            </View>
          ) : null}
        </View>
      </View>
    </Pressable>
  );
}
