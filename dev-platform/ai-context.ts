import type { AiContextConfig } from "@/domain/staff/ai-context";
import type { PendingFoodItem } from "@/domain/staff/console-foods";
import { foodsOf } from "./foods";
import type { Row, Store } from "./store";

/** Foods that scans have estimated and nobody has approved yet. */
export const estimatesOf = (store: Store) => store.table<PendingFoodItem>("foodEstimates");

/** The settings of food recognition: a single record. */
export const aiSettingsOf = (store: Store) => store.table<Row & AiContextConfig>("aiSettings");
export const AI_SETTINGS_ID = "platform";

/** Flags a food for review by a superadmin. */
export const flagFood = (store: Store, id: string, flagReason: string) =>
  foodsOf(store).update(id, {
    flagReason,
    reviewStatus: "flagged_for_review",
    flaggedAt: new Date().toISOString(),
  });
