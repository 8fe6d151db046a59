import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { MessageReceiptStatus } from "./receipt-status";

const LABELS = {
  pending: "app.messages.receiptPending",
  sent: "app.messages.receiptSent",
  delivered: "app.messages.receiptDelivered",
  read: "app.messages.receiptRead",
} as const;

interface MessageReceiptProps {
  status?: MessageReceiptStatus;
  /** The colour of the ticks of an unread message. */
  colorClassName?: string;
}

/** The delivery status of a sent message. */
export function MessageReceipt({ status, colorClassName = "text-ink" }: MessageReceiptProps) {
  const { t } = useI18n();
  if (!status) return null;
  const isRead = status === "read";
  // Read ticks have the colour of the bubble, so they get a background of their own.
  const tick = (
    <Icon
      n={status === "pending" ? "ph-clock" : "ph-check"}
      s={11}
      className={isRead ? "text-m-primary" : colorClassName}
    />
  );
  return (
    <View
      role="img"
      accessibilityLabel={t(LABELS[status])}
      className={cn("flex-row", isRead ? "rounded-full bg-m-on-primary px-4 py-1" : "opacity-65")}
    >
      {tick}
      {isRead || status === "delivered" ? <View className="-ms-6">{tick}</View> : null}
    </View>
  );
}
