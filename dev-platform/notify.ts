import { randomUUID } from "node:crypto";
import type { Row, Store } from "./store";

export type Notification = Row & {
  userId: string;
  type: string;
  title: string;
  body: string;
  isRead: boolean;
  createdAt: string;
  relatedId: string | null;
};

export const notificationsOf = (store: Store) => store.table<Notification>("notifications");

/** Puts an entry into a person's inbox. */
export const notify = (
  store: Store,
  userId: string,
  entry: Pick<Notification, "type" | "title" | "body"> & Partial<Notification>,
): Notification =>
  notificationsOf(store).put({
    isRead: false,
    createdAt: new Date().toISOString(),
    relatedId: null,
    ...entry,
    id: entry.id ?? randomUUID(),
    userId,
  });
