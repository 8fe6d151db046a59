import { z } from "zod";
import { bodyOf, type Platform, signedIn, wrapped } from "../app";
import { notificationsOf } from "../notify";
import { text } from "../shapes";

// Without `ids` all notifications are meant; an empty list means none.
const whichSchema = z.strictObject({ ids: z.array(text).optional() });

/** As many as the app's inbox shows. The app fetches them each minute, and every chat message adds one. */
const LISTED = 50;

export function registerNotifications({ api, store }: Platform): void {
  const notifications = notificationsOf(store);
  const chosen = (me: string, ids?: string[]) =>
    notifications.filter(({ id, userId }) => userId === me && (!ids || ids.includes(id)));

  api.get("/notifications", (c) => {
    const own = chosen(signedIn(c)).sort((a, b) => b.createdAt.localeCompare(a.createdAt));
    return c.json(own.slice(0, LISTED).map(({ userId: _userId, ...notification }) => notification));
  });

  api.patch("/notifications", async (c) => {
    const list = chosen(signedIn(c), (await bodyOf(c, whichSchema)).ids);
    for (const { id } of list) notifications.update(id, { isRead: true });
    return c.json(wrapped({ updated: list.length }));
  });

  api.delete("/notifications", async (c) => {
    const list = chosen(signedIn(c), (await bodyOf(c, whichSchema)).ids);
    for (const { id } of list) notifications.remove(id);
    return c.json(wrapped({ deleted: list.length }));
  });
}
