import type { Macros } from "@/domain/nutrition/records";
import { useMacroGoalWatch } from "@/hooks/nutrition/macro-goal-watch";
import { useI18n } from "@/i18n/provider";
import { joinNames } from "@/i18n/translate";
import type { DayKey } from "@/platform/today";
import { celebrateGoal } from "@/ui/confetti/goal-burst";
import { haptics } from "@/ui/haptics";

/** Celebrates the goals that a food reaches, and returns the text for its notice. */
export function useGoalCelebration() {
  const { t } = useI18n();
  const { crossedGoals } = useMacroGoalWatch();
  return (added: Macros, day: DayKey): string | undefined => {
    const macros = crossedGoals(added, day);
    if (macros.length === 0) return undefined;
    haptics.success();
    celebrateGoal();
    const names = macros.map((macro) => t(`coach.nutrition.${macro}`));
    return t("mobile.addFood.goalComplete", { macro: joinNames(names, t) });
  };
}
