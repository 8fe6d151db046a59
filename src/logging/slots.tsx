// The places of the quick-log sheet that other features fill, with what the sheet hands to each. Whoever builds a
// step enters it here. Until then the sheet shows its head alone, and the menus leave out what leads there.
import type { ComponentType } from "react";
import type { Food } from "@/domain/records";
import type { LogSheetRoute } from "@/frame/log-sheet-routes";

interface FoodStepProps {
  /** The meal that is logged to; without one the step takes its own. */
  slot?: string;
  /** Something was logged: the sheet closes. */
  onDone: () => void;
}

export const FoodLogSearchBody: ComponentType<
  FoodStepProps & {
    initialQuery?: string;
    /** Shown in place of the list. */
    selectedFood: Food | null;
    canUseAiFoodLog: boolean;
    onSelectFood: (food: Food, query?: string) => void;
    onSlotChange: (slot: string) => void;
  }
> | null = null;

export const FoodLogRecentsBody: ComponentType<FoodStepProps> | null = null;
export const FoodLogQuickMacroBody: ComponentType<FoodStepProps> | null = null;
export const FoodLogCreateBody: ComponentType<FoodStepProps & { initialName?: string }> | null = null;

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

/** Stands in the place of the title while food is logged. */
export const MealSlotTitle: ComponentType<{
  slotKey?: string;
  enabled: boolean;
  onSlotChange: (slot: string) => void;
}> | null = null;

export const StorageSheetBody: ComponentType | null = null;

const FILLED_BY_OTHERS: Readonly<Record<string, unknown>> = {
  "log.search": FoodLogSearchBody,
  "log.recents": FoodLogRecentsBody,
  "log.quick": FoodLogQuickMacroBody,
  "log.create": FoodLogCreateBody,
  "log.ai": FoodLogScanBody,
  storage: StorageSheetBody,
};

/** Whether there is anything to see at a step. */
export const leadsSomewhere = ({ k }: LogSheetRoute): boolean => FILLED_BY_OTHERS[k] !== null;
