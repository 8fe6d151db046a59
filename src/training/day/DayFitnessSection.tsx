import { logsByIsoDate } from "@/domain/training/training-week";
import { CACHED_WORKOUT_COUNT, useRecentWorkouts } from "@/hooks/training/recent-workouts";
import { useI18n } from "@/i18n/provider";
import { CoachLockChip } from "./CoachLockChip";
import { DaySessionCard, type DaySessionCardProps } from "./DaySessionCard";
import { DoneSessionCard } from "./DoneSessionCard";
import { WorkoutPlansCard, type WorkoutPlansCardProps } from "./WorkoutPlansCard";

type PlanActions = Pick<
  WorkoutPlansCardProps,
  "onStart" | "onOpenTemplates" | "onQuickCreate" | "onChatCoach"
>;

export interface DayFitnessSectionProps extends DaySessionCardProps, PlanActions {
  /** The session alone, in place of the whole weekly workout. */
  compact?: boolean;
  /** Without `compact`, a workout can be started only today. */
  isToday?: boolean;
}

/** A day's training: the workout that was done, or the one to do. */
export function DayFitnessSection({
  selectedIso,
  fromCoach = false,
  headerAction,
  onSwitchProgram,
  footer = null,
  compact = false,
  isToday = false,
  onChatCoach,
  ...actions
}: DayFitnessSectionProps) {
  const { t } = useI18n();
  const { logs, isComing } = useRecentWorkouts(CACHED_WORKOUT_COUNT);
  const action = headerAction ?? (fromCoach ? <CoachLockChip label={t("app.day.fromCoach")} /> : null);
  const [done] = logsByIsoDate(logs).get(selectedIso) ?? [];
  if (done) return <DoneSessionCard log={done} headerAction={action} footer={footer} />;
  if (compact)
    return (
      <DaySessionCard
        selectedIso={selectedIso}
        // Until the logs are loaded, a finished workout would be offered again, and its card would shift what is below.
        isWaiting={isComing}
        fromCoach={fromCoach}
        headerAction={action}
        onSwitchProgram={onSwitchProgram}
        footer={footer}
      />
    );
  if (isComing) return null;
  return (
    <WorkoutPlansCard
      preferredIso={selectedIso}
      lockToPreferredDay
      hasCoach={fromCoach}
      onChatCoach={onChatCoach}
      showStart={isToday}
      {...(isToday && actions)}
    />
  );
}
