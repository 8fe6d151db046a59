import type { Platform } from "../app";
import { DEMO_ACCOUNTS, DEMO_PASSWORD } from "./accounts";

/** What a new platform starts with. */
export async function fillWithDemoData({ accounts }: Pick<Platform, "store" | "accounts">): Promise<void> {
  for (const { title: _title, ...account } of DEMO_ACCOUNTS) {
    await accounts.add({ createdAt: "2026-01-05T08:00:00.000Z", ...account, password: DEMO_PASSWORD });
  }
}
