import { dateFormatFor } from "@/domain/formatters";
import type { WorkoutLog } from "@/domain/training/records";
import type { WeekBowlDay } from "@/domain/training/training-week";
import { useI18n } from "@/i18n/provider";
import type { BowlLoopClock } from "@/ui/bowls/use-bowl-loop-clock";
import { WeekBowlsStrip } from "@/ui/bowls/WeekBowlsStrip";

interface TrainingWeekBowlsProps {
  weekBowls: readonly WeekBowlDay[];
  /** Some data aren't loaded yet: until then no day counts as missed or free. */
  isUnknown: boolean;
  clock: BowlLoopClock;
  onOpenSession: (log: WorkoutLog) => void;
}

/** The week's training. A day that is done opens its workout. */
export function TrainingWeekBowls({ weekBowls, isUnknown, clock, onOpenSession }: TrainingWeekBowlsProps) {
  const { t, locale } = useI18n();
  const weekdayOf = dateFormatFor(locale, { weekday: "long" });
  const labelOf = ({ date, state, isPlanned }: WeekBowlDay) => {
    const day = weekdayOf.format(date);
    if (state === "done") return t("app.train.week.done", { day });
    if (isUnknown) return day;
    if (state === "today") return t(`app.train.week.${isPlanned ? "todayPlanned" : "todayRest"}`, { day });
    return t(`app.train.week.${state}`, { day });
  };
  const days = weekBowls.map((day) => ({
    ...day,
    state: isUnknown && day.state === "missed" ? "planned" : day.state,
    isOpenable: day.state === "done" && day.latestLog !== null,
    accessibilityLabel: labelOf(day),
  }));
  return (
    <WeekBowlsStrip
      days={days}
      clock={clock}
      onDayPress={({ latestLog }) => latestLog && onOpenSession(latestLog)}
    />
  );
}
