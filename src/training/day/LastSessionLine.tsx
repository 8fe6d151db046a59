import { View } from "react-native";
import { dateFormatFor } from "@/domain/formatters";
import { numberOrZero } from "@/domain/numbers";
import { latestWorkouts } from "@/domain/training/exercise-history";
import {
  exercisesDoneIn,
  muscleGroupsLine,
  sessionMinutes,
  sessionMuscleGroups,
} from "@/domain/training/session-muscles";
import { useRecentWorkouts } from "@/hooks/training/recent-workouts";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { SessionFacts } from "@/ui/SessionFacts";
import { Text } from "@/ui/Text";

const DAY = { weekday: "short", day: "numeric", month: "short" } as const;

/** When somebody trained last, what, and for how long. */
export function LastSessionLine() {
  const { t, locale } = useI18n();
  const { logs } = useRecentWorkouts(5);
  const [last] = latestWorkouts(logs);
  if (!last) return null;
  const { log, date } = last;
  const minutes = sessionMinutes(log.duration, numberOrZero(log.exercises?.length));
  const parts = [
    date && dateFormatFor(locale, DAY).format(date),
    muscleGroupsLine(sessionMuscleGroups(exercisesDoneIn(log.exercises)), t, 2),
  ];
  return (
    <View className="flex-row items-center gap-6">
      <Icon n="ph-clock-counter-clockwise" s={14} className="text-m-muted" />
      <Text tone="secondary" className="font-medium text-13">
        {t("app.day.lastSession")}
      </Text>
      <View className="min-w-0 flex-1">
        <SessionFacts
          muscles={parts.filter(Boolean).join(" · ")}
          duration={minutes ? t("app.day.minutesShort", { minutes }) : ""}
        />
      </View>
    </View>
  );
}
