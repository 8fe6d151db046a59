import { randomUUID } from "node:crypto";
import { z } from "zod";
import { bodyOf, type Platform } from "../app";
import { peopleOf } from "../people";
import type { Row, Store } from "../store";

export const ERROR_SOURCES = ["api", "client", "boundary", "unhandled", "request"] as const;

const errorSchema = z.object({
  // An error while rendering a screen has two names.
  source: z
    .enum([...ERROR_SOURCES, "render"])
    .transform((source) => (source === "render" ? "boundary" : source)),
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

/** An error with all its occurrences. */
export type ErrorGroup = Row &
  z.output<typeof errorSchema> & {
    occurrences: number;
    firstSeenAt: string;
    lastSeenAt: string;
    resolvedAt: string | null;
    userId: string | null;
    role: string | null;
    userAgent: string | null;
  };
export const errorsOf = (store: Store) => store.table<ErrorGroup>("errors");

export type ClientLog = Row & z.output<typeof linesSchema> & { userId: string | null };

/** Errors and logs that the app reports, with or without a session. */
export function registerLogs({ api, store }: Platform): void {
  const errors = errorsOf(store);
  const logs = store.table<ClientLog>("clientLogs");

  api.post("/observability/errors", async (c) => {
    const report = await bodyOf(c, errorSchema);
    const known = errors.find(
      ({ source, name, message }) =>
        source === report.source && name === report.name && message === report.message,
    );
    const userId = c.get("userId");
    const lastSeenAt = new Date().toISOString();
    errors.put({
      ...report,
      id: known?.id ?? randomUUID(),
      occurrences: (known?.occurrences ?? 0) + 1,
      firstSeenAt: known?.firstSeenAt ?? lastSeenAt,
      lastSeenAt,
      resolvedAt: null,
      userId,
      role: peopleOf(store).get(userId ?? "")?.role ?? null,
      userAgent: c.req.header("user-agent") ?? null,
    });
    return c.json({ success: true }, 201);
  });

  api.post("/client-logs", async (c) => {
    const batch = await bodyOf(c, linesSchema);
    logs.put({ ...batch, id: randomUUID(), userId: c.get("userId") });
    return c.json({ success: true }, 201);
  });
}
