import type { Platform } from "../app";
import type { Row } from "../store";

/** Global feature flags: a single record. */
export function registerPlatform({ api, store }: Platform): void {
  const flags = store.table<Row & { paymentsLive: boolean }>("platformFlags");
  api.get("/platform/flags", (c) => c.json({ paymentsLive: flags.get("platform")?.paymentsLive ?? true }));
}
