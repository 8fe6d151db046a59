import { z } from "zod";
import { bodyOf, type Platform, signedIn, wrapped } from "../app";
import { text } from "../shapes";
import type { Row } from "../store";

const envelopeSchema = z.strictObject({
  ciphertext: text,
  iv: text,
  salt: text,
  sizeBytes: z.number().int().positive(),
});

/** A client's encrypted copy of what the phone holds; the platform can't read it. */
export function registerBackup({ api, store }: Platform): void {
  const backups = store.table<Row & z.output<typeof envelopeSchema>>("backups");

  api.get("/backup", (c) => {
    const { id: _id, ...envelope } = backups.get(signedIn(c)) ?? { id: null };
    return c.json(wrapped("ciphertext" in envelope ? envelope : null));
  });

  api.post("/backup", async (c) => {
    const id = signedIn(c);
    backups.put({ ...(await bodyOf(c, envelopeSchema)), id });
    return c.json(wrapped({ saved: true }));
  });

  api.delete("/backup", (c) => {
    backups.remove(signedIn(c));
    return c.json(wrapped(null));
  });
}
