import { z } from "zod";
import { bodyOf, type Platform, signedIn, wrapped } from "../app";
import { notificationsOf } from "../notify";
import { text } from "../shapes";

// Without `ids` all notifications are meant; an empty list means none.
const whichSchema = z.strictObject({ ids: z.array(text).optional() });

export function registerNotifications({ api, store }: Platform): void {
  const notifications = notificationsOf(store);
  const chosen = (me: string, ids?: string[]) =>
    notifications.filter(({ id, userId }) => userId === me && (!ids || ids.includes(id)));

  api.get("/notifications", (c) => {
    const own = chosen(signedIn(c)).sort((a, b) => b.createdAt.localeCompare(a.createdAt));
    return c.json(own.map(({ userId: _userId, ...notification }) => notification));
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
