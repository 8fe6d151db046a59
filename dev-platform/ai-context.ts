import type { AiContextConfig } from "@/domain/staff/ai-context";
import type { PendingFoodItem } from "@/domain/staff/console-foods";
import { foodsOf } from "./foods";
import type { Row, Store } from "./store";

/** What the analysis has estimated in scans, and nobody has approved yet. */
export const estimatesOf = (store: Store) => store.table<PendingFoodItem>("foodEstimates");

/** The one record of how foods are recognised. */
export const aiSettingsOf = (store: Store) => store.table<Row & AiContextConfig>("aiSettings");
export const AI_SETTINGS_ID = "platform";

/** Puts a food among those that a superadmin looks at again. */
export const flagFood = (store: Store, id: string, flagReason: string) =>
  foodsOf(store).update(id, {
    flagReason,
    reviewStatus: "flagged_for_review",
    flaggedAt: new Date().toISOString(),
  });
