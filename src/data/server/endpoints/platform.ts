import type { InboxNotification } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import type { MusculatureStatus } from "@/domain/training/records";
import { api, type RequestOptions } from "../api";
import { body, del, fields, get, patch, post } from "./row";

/** Which notifications: those with these ids, or with an empty object all of them. */
type Notifications = { ids: string[] } | Record<string, never>;

/** Notifications, push registration and other services of the platform. */
export const platform = {
  health: get("/health"),
  flags: get("/platform/flags").answers<Reply<{ paymentsLive?: boolean }>>(),
  musculatureStatus: (clientId?: string, options?: RequestOptions) =>
    api.get<Reply<MusculatureStatus>>(
      clientId ? `/musculature/status?clientId=${encodeURIComponent(clientId)}` : "/musculature/status",
      options,
    ),
  notifications: get("/notifications").answers<Reply<InboxNotification[]>>(),
  markNotifications: patch("/notifications", fields<Notifications>()),
  deleteNotifications: del("/notifications", fields<Notifications>()),
  subscribePush: post("/push/subscribe", fields<{ provider: "fcm"; token: string }>()),
  unsubscribePush: del("/push/subscribe", fields<{ endpoint: string }>()),
  openapi: get("/openapi.json"),
  shareTarget: post("/share-target", body),
};
