import { randomUUID } from "node:crypto";
import { z } from "zod";
import { bodyOf, type Platform, signedIn, wrapped } from "../app";
import { peopleOf } from "../people";
import { text } from "../shapes";
import type { Row, Store } from "../store";

const decisionSchema = z.strictObject({
  choices: z.strictObject({
    necessary: z.literal(true),
    functional: z.boolean(),
    analytics: z.boolean(),
    marketing: z.boolean(),
  }),
  source: z.enum(["banner", "settings", "api", "storage-migration"]),
  anonId: text,
  version: z.number().int(),
});

export type Decision = Row &
  z.output<typeof decisionSchema> & {
    userId: string;
    createdAt: string;
    /** The person's language at that time. */
    language?: string;
  };

/** Every decision on what data may be used for, the oldest first. */
export const decisionsOf = (store: Store) => store.table<Decision>("consentDecisions");

export function registerConsent({ api, store }: Platform): void {
  const decisions = decisionsOf(store);

  api.get("/consent", (c) => {
    const me = signedIn(c);
    const latest = decisions.filter(({ userId }) => userId === me).at(-1);
    return c.json(wrapped(latest ? { choices: latest.choices, createdAt: latest.createdAt } : {}));
  });

  api.post("/consent", async (c) => {
    const userId = signedIn(c);
    const decision = await bodyOf(c, decisionSchema);
    const createdAt = new Date().toISOString();
    const language = peopleOf(store).get(userId)?.language;
    decisions.put({ ...decision, id: randomUUID(), userId, createdAt, language });
    return c.json(wrapped({ createdAt }), 201);
  });
}
