// The places of the quick-log sheet that other features fill, with what the sheet hands to each. Whoever builds a
// step enters it here. Until then the sheet shows its head alone, and the menus leave out what leads there.
import type { ComponentType } from "react";
import { later, UsedLater } from "@/frame/later";
import type { LogSheetRoute } from "@/frame/log-sheet-routes";
import type { FoodLogScanBodyProps } from "@/nutrition/ai-scan/FoodLogScanBody";

const scanBody = later(async () => (await import("@/nutrition/ai-scan/FoodLogScanBody")).FoodLogScanBody);
export const FoodLogScanBody = (props: FoodLogScanBodyProps) => <UsedLater part={scanBody} props={props} />;

export const StorageSheetBody: ComponentType | null = null;

const FILLED_BY_OTHERS: Readonly<Record<string, unknown>> = {
  "log.ai": FoodLogScanBody,
  storage: StorageSheetBody,
};

/** Whether there is anything to see at a step. */
export const leadsSomewhere = ({ k }: LogSheetRoute): boolean => FILLED_BY_OTHERS[k] !== null;
