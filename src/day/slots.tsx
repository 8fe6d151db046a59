// The places of the Day tab that later features fill. Whoever builds a component enters it here; until then the
// screen leaves out what hangs on it.
import type { ComponentType, ReactNode } from "react";
import type { MealLog, PlanMeal } from "@/domain/records";
import type { DayKey } from "@/platform/today";

/** Today's meals of a coached client's plan. */
export const MealPlanCard: ComponentType<{
  isoDate: DayKey;
  isToday: boolean;
  /** Of the whole plan. */
  meals: readonly PlanMeal[];
  mealLogs: readonly MealLog[];
  fromCoach: boolean;
  isEmbedded?: boolean;
}> | null = null;

/** What was eaten today, without a plan. */
export const DayNutritionCard: ComponentType<{
  mealLogs: readonly MealLog[];
  isToday: boolean;
  isEmbedded?: boolean;
}> | null = null;

/** Stays mounted while closed. */
export const EditTargetsSheet: ComponentType<{ open: boolean; onClose: () => void }> | null = null;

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
