import { type ReactElement, useEffect, useRef } from "react";
import { FlatList, View } from "react-native";
import { type Conversation, isFromOwnSide, type Message } from "@/domain/messages/records";
import { useI18n } from "@/i18n/provider";
import { KEYBOARD_DISMISS_MODE } from "@/platform/keyboard/keyboard";
import { useToday } from "@/platform/today";
import { DayLine, earlierDayOf } from "./DayLine";
import { MessageBubble } from "./MessageBubble";
import { timeOf } from "./message-time";
import { getMessageReceiptStatus } from "./receipt-status";
import { senderName } from "./thread-name";

interface MessageThreadProps {
  conversation: Conversation;
  /** Oldest first. */
  messages: readonly Message[];
  me: string;
  /** Stands below the newest message. */
  end?: ReactElement | null;
}

const idOf = ({ id }: Message) => id;
const CONTENT_STYLE = { gap: 8, paddingHorizontal: 12, paddingVertical: 12 };
/** New messages don't move an older one that is being read. At the end, the list follows them. */
const HOLDS_PLACE = { minIndexForVisible: 0, autoscrollToTopThreshold: 40 };

/** A thread. The list is inverted, so that it opens at the newest message, however long it is. */
export function MessageThread({ conversation, messages, me, end = null }: MessageThreadProps) {
  const { t, locale } = useI18n();
  const day = useToday();
  const list = useRef<FlatList<Message>>(null);
  const newestFirst = [...messages].reverse();

  const newest = newestFirst[0];
  const pendingId = newest?.pending ? newest.id : null;
  useEffect(() => {
    if (pendingId) list.current?.scrollToOffset({ offset: 0, animated: true });
  }, [pendingId]);

  return (
    <FlatList
      ref={list}
      inverted
      data={newestFirst}
      keyExtractor={idOf}
      renderItem={({ item, index }) => {
        const mine = isFromOwnSide(me, conversation, item);
        return (
          <View className="gap-8">
            <DayLine message={item} former={newestFirst[index + 1]} />
            <MessageBubble
              mine={mine}
              sender={[senderName(item, conversation, me, t), earlierDayOf(item, locale, day)]
                .filter(Boolean)
                .join(", ")}
              content={item.content ?? ""}
              time={timeOf(item.createdAt, locale)}
              receiptStatus={mine ? getMessageReceiptStatus(item) : undefined}
            />
          </View>
        );
      }}
      ListHeaderComponent={end}
      maintainVisibleContentPosition={HOLDS_PLACE}
      contentContainerStyle={CONTENT_STYLE}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={KEYBOARD_DISMISS_MODE}
      nestedScrollEnabled
      className="flex-1"
    />
  );
}
