import type { Platform } from "../app";
import type { Row } from "../store";

/** The switches that hold for everyone: one record. */
export function registerPlatform({ api, store }: Platform): void {
  const flags = store.table<Row & { paymentsLive: boolean }>("platformFlags");
  api.get("/platform/flags", (c) => c.json({ paymentsLive: flags.get("platform")?.paymentsLive ?? true }));
}
