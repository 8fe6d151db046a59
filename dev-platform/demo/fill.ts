import type { Platform } from "../app";
import { foodsOf } from "../foods";
import { exercisesOf } from "../training";
import { DEMO_ACCOUNTS, DEMO_PASSWORD } from "./accounts";
import { EXERCISES } from "./exercises";
import { FOODS } from "./foods";

/** What a new platform starts with. */
export async function fillWithDemoData({
  store,
  accounts,
}: Pick<Platform, "store" | "accounts">): Promise<void> {
  for (const { title: _title, ...account } of DEMO_ACCOUNTS) {
    await accounts.add({ createdAt: "2026-01-05T08:00:00.000Z", ...account, password: DEMO_PASSWORD });
  }
  exercisesOf(store).replaceAll(EXERCISES);
  foodsOf(store).replaceAll(FOODS);
}
