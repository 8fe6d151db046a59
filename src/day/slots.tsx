// The places of the Day tab that later features fill. Whoever builds a component enters it here; until then the
// screen leaves out what hangs on it.
import type { ComponentType, ReactNode } from "react";
import type { DayKey } from "@/platform/today";

export const DayFitnessSection: ComponentType<{
  selectedIso: DayKey;
  isToday: boolean;
  fromCoach: boolean;
  compact?: boolean;
  onSwitchProgram: () => void;
  footer?: ReactNode;
}> | null = null;

/** The foot of the training section. */
export const TrainingRecoveryCard: ComponentType<{ embedded?: boolean; subtitle?: ReactNode }> | null = null;
export const LastSessionLine: ComponentType | null = null;
