import type { Macros } from "@/domain/nutrition/records";
import { useMacroGoalWatch } from "@/hooks/nutrition/macro-goal-watch";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { celebrateGoal } from "@/ui/confetti/goal-burst";
import { haptics } from "@/ui/haptics";
import { toast } from "@/ui/notices/toast";

/** Celebrates the goals that a food reaches. Call it right after the logging has begun. */
export function useGoalCelebration() {
  const { t } = useI18n();
  const { crossedGoals } = useMacroGoalWatch();
  return (added: Macros, day?: DayKey) => {
    const macros = crossedGoals(added, day);
    if (macros.length === 0) return;
    haptics.success();
    celebrateGoal();
    for (const macro of macros)
      toast.success(t("mobile.addFood.goalComplete", { macro: t(`coach.nutrition.${macro}`) }));
  };
}
