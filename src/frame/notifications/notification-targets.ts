import type { NotificationAction } from "@/data/server/push";
import type { InboxNotification } from "@/domain/records";
import { kindOf } from "./notification-kinds";

export type NotificationTarget = Partial<NotificationAction> & { url: string; billId?: string | null };

export function notificationTargetFor(notification: InboxNotification): NotificationTarget {
  const { client: url = "/day", opens } = kindOf(notification);
  const related = notification.relatedId || null;
  return {
    url,
    conversationId: opens === "conversation" ? related : null,
    billId: opens === "bill" ? related : null,
  };
}

export function staffNotificationTargetFor(notification: InboxNotification): {
  screen: string;
  params: Record<string, string>;
} {
  const { staff, opens } = kindOf(notification);
  const { relatedId } = notification;
  // The dashboard can't open a record.
  return { screen: staff ?? "dashboard", params: staff && opens && relatedId ? { [opens]: relatedId } : {} };
}
