import { randomUUID } from "node:crypto";
import { z } from "zod";
import { bodyOf, type Platform, signedIn, wrapped } from "../app";
import { createMedia } from "../media";
import { text } from "../shapes";
import type { Row, Store } from "../store";

const reportSchema = z.strictObject({
  message: text.max(2000),
  kind: z.enum(["bug", "idea", "other"]),
  screenshotBase64: text.optional(),
  route: text,
  viewport: text,
  locale: text.optional(),
  appVersion: text.optional(),
});

export type Report = Row &
  Omit<z.output<typeof reportSchema>, "screenshotBase64"> & {
    userId: string;
    createdAt: string;
    userAgent: string | null;
    screenshotUrl: string | null;
  };

/** What people tell about the app, for the superadmin to read. */
export const reportsOf = (store: Store) => store.table<Report>("feedback");

export function registerFeedback({ api, store }: Platform): void {
  const media = createMedia(store);

  api.post("/feedback", async (c) => {
    const userId = signedIn(c);
    const { screenshotBase64, ...report } = await bodyOf(c, reportSchema);
    const { id } = reportsOf(store).put({
      ...report,
      id: randomUUID(),
      userId,
      createdAt: new Date().toISOString(),
      userAgent: c.req.header("user-agent") ?? null,
      screenshotUrl: screenshotBase64 ? media.keep(screenshotBase64) : null,
    });
    return c.json(wrapped({ id }), 201);
  });
}
