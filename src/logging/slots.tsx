// The places of the quick-log sheet that other features fill, with what the sheet hands to each. Whoever builds a
// step enters it here. Until then the sheet shows its head alone, and the menus leave out what leads there.
import type { ComponentType } from "react";
import type { LogSheetRoute } from "@/frame/log-sheet-routes";
import type { FoodStepProps } from "@/nutrition/food-log/food-step";

export const FoodLogScanBody: ComponentType<
  FoodStepProps & {
    mode?: "scan" | "voice";
    /** Opens the camera, or starts to listen, once on arrival. */
    initialCapture: boolean;
    initialListen: boolean;
    /** That has begun and won't be wanted again. */
    onInitialActionStarted: () => void;
    onSwitchToVoice: () => void;
    onCancel: () => void;
  }
> | null = null;

export const StorageSheetBody: ComponentType | null = null;

const FILLED_BY_OTHERS: Readonly<Record<string, unknown>> = {
  "log.ai": FoodLogScanBody,
  storage: StorageSheetBody,
};

/** Whether there is anything to see at a step. */
export const leadsSomewhere = ({ k }: LogSheetRoute): boolean => FILLED_BY_OTHERS[k] !== null;
