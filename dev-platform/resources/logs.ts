import { randomUUID } from "node:crypto";
import { z } from "zod";
import { bodyOf, type Platform } from "../app";
import type { Row } from "../store";

const errorSchema = z.object({
  source: z.string(),
  name: z.string(),
  message: z.string().min(1).max(1000),
  stack: z.string().max(8000).nullable(),
  route: z.string(),
  method: z.string().nullable(),
  statusCode: z.number().int().nullable(),
  locale: z.string().nullable(),
  appVersion: z.string().optional(),
});

const linesSchema = z.object({
  entries: z
    .array(
      z.object({
        level: z.enum(["error", "warn", "info"]),
        time: z.iso.datetime(),
        path: z.string(),
        message: z.string().max(2000),
      }),
    )
    .min(1)
    .max(50),
  device: z.record(z.string(), z.unknown()),
});

export type ErrorReport = Row & z.output<typeof errorSchema> & { userId: string | null; createdAt: string };
export type ClientLog = Row & z.output<typeof linesSchema> & { userId: string | null };

/** What the app tells about its own failures, signed in or not. */
export function registerLogs({ api, store }: Platform): void {
  const errors = store.table<ErrorReport>("errorReports");
  const logs = store.table<ClientLog>("clientLogs");

  api.post("/observability/errors", async (c) => {
    const report = await bodyOf(c, errorSchema);
    errors.put({ ...report, id: randomUUID(), userId: c.get("userId"), createdAt: new Date().toISOString() });
    return c.json({ success: true }, 201);
  });

  api.post("/client-logs", async (c) => {
    const batch = await bodyOf(c, linesSchema);
    logs.put({ ...batch, id: randomUUID(), userId: c.get("userId") });
    return c.json({ success: true }, 201);
  });
}
