import { View } from "react-native";
import { textDirectionFor } from "@/frame/notifications/notification-actions";
import { ALIGN_TO_START, isRtlLayout } from "@/platform/text/layout-direction";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/Text";
import { MessageReceipt } from "./MessageReceipt";
import type { MessageReceiptStatus } from "./receipt-status";

export interface MessageBubbleProps {
  /** Sent from the signed-in user's side, see `isFromOwnSide`. */
  mine: boolean;
  /** Read out before the text, with the day of an older message. Visually the bubble's place tells both. */
  sender: string;
  content: string;
  time: string;
  receiptStatus?: MessageReceiptStatus;
}

const MINE = { borderBottomEndRadius: 4 };
const THEIRS = { borderBottomStartRadius: 4 };

export function MessageBubble({ mine, sender, content, time, receiptStatus }: MessageBubbleProps) {
  const direction = textDirectionFor(content);
  return (
    <View
      className={cn(
        "max-w-[76%] gap-2 rounded-20 px-14 py-8",
        mine ? "self-end bg-m-primary" : "self-start border border-m-divider bg-m-paper",
      )}
      style={mine ? MINE : THEIRS}
    >
      <Text
        selectable
        accessibilityLabel={`${sender}: ${content}`}
        tone={mine ? "inherit" : "primary"}
        className={cn("text-15", mine && "text-m-on-primary")}
        style={
          direction && {
            writingDirection: direction,
            textAlign: isRtlLayout ? ALIGN_TO_START : direction === "rtl" ? "right" : "left",
          }
        }
      >
        {content}
      </Text>
      {time || (mine && receiptStatus) ? (
        <View className="flex-row items-center gap-4 self-end">
          {time ? (
            <Text tone="inherit" className={cn("text-11", mine ? "text-m-on-primary/70" : "text-ink-3")}>
              {time}
            </Text>
          ) : null}
          {mine ? <MessageReceipt status={receiptStatus} colorClassName="text-m-on-primary" /> : null}
        </View>
      ) : null}
    </View>
  );
}
