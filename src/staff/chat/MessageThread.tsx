import { View } from "react-native";
import { readMoment, toIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import type { Message } from "@/domain/messages/records";
import { useI18n } from "@/i18n/provider";
import { MessageList, type MessageListProps } from "@/messages/chat/MessageList";
import { Text } from "@/ui/Text";

const DAY = { month: "long", day: "numeric" } as const;

/** The day on which a message begins another one than the message before it. */
export function newDayOf(message: Message, former: Message | undefined): Date | null {
  const [at, before] = [message, former].map((one) => readMoment(one?.createdAt));
  if (!at) return null;
  return before && toIsoDate(at) === toIsoDate(before) ? null : at;
}

/** A thread as staff read it, with a line for each day. */
export function MessageThread(props: Omit<MessageListProps, "lineOver">) {
  const { locale } = useI18n();
  return (
    <MessageList
      {...props}
      lineOver={(message, former) => {
        const day = newDayOf(message, former);
        return day ? (
          <View className="my-4 self-center rounded-full bg-m-action px-12 py-4">
            <Text tone="secondary" className="text-12">
              {dateFormatFor(locale, DAY).format(day)}
            </Text>
          </View>
        ) : null;
      }}
    />
  );
}
