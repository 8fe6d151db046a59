import { isOptimisticMessageId, type Message } from "@/domain/messages/records";

export type MessageReceiptStatus = "pending" | "sent" | "delivered" | "read";

export function getMessageReceiptStatus(
  message: Message | null | undefined,
): MessageReceiptStatus | undefined {
  if (!message) return undefined;
  if (isOptimisticMessageId(message.id) || message.pending) return "pending";
  if (message.readAt) return "read";
  return message.deliveredAt ? "delivered" : "sent";
}
