import type { InboxNotification } from "@/domain/records";
import { asArray, type Reply } from "@/domain/replies";

export const isUnread = ({ isRead, readAt }: InboxNotification): boolean => !isRead && !readAt;

/** The number of unread notifications in a reply. */
export const unreadIn = (reply: Reply<InboxNotification[]>): number => asArray(reply).filter(isUnread).length;
