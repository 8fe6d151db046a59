import { z } from "zod";
import { bodyOf, type Platform } from "../app";

const whoSchema = z.object({ identifier: z.string().optional(), email: z.string().optional() });

/** The authentication service handles sign-in. Only the check while typing is the platform's own. */
export function registerAuth({ api, accounts }: Platform): void {
  api.post("/auth/check-email", async (c) => {
    const { identifier, email } = await bodyOf(c, whoSchema);
    return c.json({ exists: Boolean(accounts.find(identifier ?? email ?? "")) });
  });
  api.all("/auth/*", (c) => accounts.answer(c.req.raw));
}
