import { randomUUID } from "node:crypto";
import { z } from "zod";
import { superadminOf } from "../access";
import { bodyOf, found, type Platform, queryOf, signedIn, wrapped } from "../app";
import { createMedia } from "../media";
import { peopleOf } from "../people";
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

const filterSchema = z.object({ kind: text.optional(), role: text.optional() });

export function registerFeedback({ api, store, accounts }: Platform): void {
  const media = createMedia(store);

  api.get("/feedback", (c) => {
    superadminOf(store, c);
    const { kind, role } = queryOf(c, filterSchema);
    const all = reportsOf(store)
      .all()
      .map((report) => {
        const { name, username, email } = accounts.get(report.userId) ?? {};
        return {
          ...report,
          role: peopleOf(store).get(report.userId)?.role,
          user: { name, username, email },
          hasScreenshot: report.screenshotUrl !== null,
        };
      })
      .sort((a, b) => b.createdAt.localeCompare(a.createdAt));
    const reports = all.filter((one) => (!kind || one.kind === kind) && (!role || one.role === role));
    return c.json(wrapped({ reports, unfiltered: all.length }));
  });

  api.delete("/feedback", (c) => {
    superadminOf(store, c);
    const { id, screenshotUrl } = found(
      reportsOf(store).get(queryOf(c, z.object({ id: text })).id),
      "Report",
    );
    media.forget(screenshotUrl);
    reportsOf(store).remove(id);
    return c.json(wrapped({ id }));
  });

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
