import { stream } from "hono/streaming";
import { z } from "zod";
import { type Platform, parsed, signedIn, wrapped } from "../app";
import { bytesOf, withoutLongTexts } from "../long-json";
import { text } from "../shapes";
import type { Row } from "../store";

const envelopeSchema = z.strictObject({
  ciphertext: text,
  iv: text,
  salt: text,
  sizeBytes: z.number().int().positive(),
});

/**
 * A client's encrypted copy of what the phone holds; the platform can't read it. With photos it may be longer than a
 * string can be in Node, so it is stored and returned as bytes. The table has only its short fields.
 */
export function registerBackup({ api, store }: Platform): void {
  const backups = store.table<Row & z.output<typeof envelopeSchema>>("backups");

  api.get("/backup", (c) => {
    const stored = backups.get(signedIn(c));
    if (!stored) return c.json(wrapped(null));
    const json = store.longContents.get(stored.id);
    // Older files have the whole envelope in the table.
    if (!json) return c.json(wrapped({ ...stored, id: undefined }));
    c.header("Content-Type", "application/json");
    return stream(c, async (reply) => {
      await reply.write('{"success":true,"data":');
      await reply.write(json);
      await reply.write("}");
    });
  });

  api.post("/backup", async (c) => {
    const id = signedIn(c);
    const json = (await bytesOf(c.req.raw.body)) ?? Buffer.of();
    backups.put({ ...parsed(envelopeSchema, withoutLongTexts(json)), id });
    store.longContents.put(id, json);
    return c.json(wrapped({ saved: true }));
  });

  api.delete("/backup", (c) => {
    backups.remove(signedIn(c));
    store.longContents.remove(signedIn(c));
    return c.json(wrapped(null));
  });
}
