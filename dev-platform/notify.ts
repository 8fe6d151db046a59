import { randomUUID } from "node:crypto";
import type { NotificationKind } from "@/frame/notifications/notification-kinds";
import type { Row, Store } from "./store";

export type Notification = Row & {
  userId: string;
  type: NotificationKind;
  title: string;
  body: string;
  isRead: boolean;
  createdAt: string;
  relatedId: string | null;
};

/** The content of a notification, without its recipient. */
export type News = Pick<Notification, "type" | "title" | "body">;

export const notificationsOf = (store: Store) => store.table<Notification>("notifications");

/** Adds a notification to a person's inbox. */
export const notify = (store: Store, userId: string, entry: News & Partial<Notification>): Notification =>
  notificationsOf(store).put({
    isRead: false,
    createdAt: new Date().toISOString(),
    relatedId: null,
    ...entry,
    id: entry.id ?? randomUUID(),
    userId,
  });
