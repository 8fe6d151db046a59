import { View } from "react-native";
import { logsByIsoDate } from "@/domain/training/training-week";
import { KEPT_WORKOUTS, useRecentWorkouts } from "@/hooks/training/recent-workouts";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { CoachLockChip } from "./CoachLockChip";
import { DaySessionCard, type DaySessionCardProps } from "./DaySessionCard";
import { DoneSessionCard } from "./DoneSessionCard";

export type DayFitnessSectionProps = DaySessionCardProps;

/** What a day holds for training: the workout that was done, or the one to do. */
export function DayFitnessSection({ headerAction, footer = null, ...session }: DayFitnessSectionProps) {
  const { t } = useI18n();
  const { logs, isComing } = useRecentWorkouts(KEPT_WORKOUTS);
  // Until then a finished workout would be offered again.
  if (isComing)
    return (
      footer && (
        <Card>
          <View className="p-16">{footer}</View>
        </Card>
      )
    );
  const action =
    headerAction ?? (session.fromCoach ? <CoachLockChip label={t("app.day.fromCoach")} /> : null);
  const [done] = logsByIsoDate(logs).get(session.selectedIso) ?? [];
  return done ? (
    <DoneSessionCard log={done} headerAction={action} footer={footer} />
  ) : (
    <DaySessionCard {...session} headerAction={action} footer={footer} />
  );
}
