import { z } from "zod";
import { bodyOf, type Platform, signedIn } from "../app";
import { text } from "../shapes";
import type { Row } from "../store";

/** A phone that gets push messages; its id is the endpoint. */
export type PushSubscription = Row & { userId: string; provider: string };

export function registerPush({ api, store }: Platform): void {
  const subscriptions = store.table<PushSubscription>("pushSubscriptions");

  // A phone belongs to the account that has registered it last.
  api.post("/push/subscribe", async (c) => {
    const userId = signedIn(c);
    const { provider, token } = await bodyOf(c, z.object({ provider: z.literal("fcm"), token: text }));
    subscriptions.put({ id: `${provider}:${token}`, userId, provider });
    return c.json({ success: true });
  });

  api.delete("/push/subscribe", async (c) => {
    const userId = signedIn(c);
    const { endpoint } = await bodyOf(c, z.object({ endpoint: text }));
    subscriptions.removeWhere(
      (subscription) => subscription.id === endpoint && subscription.userId === userId,
    );
    return c.json({ success: true });
  });
}
