import { asArray } from "@/domain/replies";
import type { InboxNotification } from "./notification-targets";

export const isUnread = ({ isRead, readAt }: InboxNotification): boolean => !isRead && !readAt;

/** How many notifications of a reply nobody has read. */
export const unreadIn = (reply: unknown): number =>
  asArray(reply as InboxNotification[]).filter(isUnread).length;
