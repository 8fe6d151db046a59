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
  /** The colour of ticks that aren't read. */
  colorClassName?: string;
}

/** How far a sent message has come. */
export function MessageReceipt({ status, colorClassName = "text-ink" }: MessageReceiptProps) {
  const { t } = useI18n();
  if (!status) return null;
  const color = status === "read" ? "text-receipt-read" : colorClassName;
  const tick = <Icon n={status === "pending" ? "ph-clock" : "ph-check"} s={11} className={color} />;
  return (
    <View
      role="img"
      accessibilityLabel={t(LABELS[status])}
      className={cn("flex-row", status !== "read" && "opacity-65")}
    >
      {tick}
      {status === "delivered" || status === "read" ? <View className="-ms-6">{tick}</View> : null}
    </View>
  );
}
