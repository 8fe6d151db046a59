import { ACTIVITY_GOAL_MINUTES } from "@/domain/day/goals";
import { HealthMetricCard } from "../cards/HealthMetricCard";
import { WeekBars } from "../charts/WeekBars";
import { averageChip, goalChip } from "./chips";
import type { Overview } from "./use-overview";

const KM_TO_MILES = 0.621371;

export function activityCards(overview: Overview) {
  const { t, week, colors, whole, tenths, seriesOf, metricBars, isImperial } = overview;
  const steps = seriesOf("steps");
  const exercise = seriesOf("exerciseMinutes");
  const distance = seriesOf("distance").filter((value) => value !== null);
  const total = distance.reduce((sum, value) => sum + value, 0) * (isImperial ? KM_TO_MILES : 1);
  const floors = seriesOf("floors");

  return [
    metricBars("steps", colors.brand, {
      goal: week.stepsGoal,
      chip:
        goalChip(
          steps.at(-1) ?? null,
          week.stepsGoal,
          (value) => t("mobile.health.chips.stepsLeftValue", { value: whole(value) }),
          t,
        ) ?? averageChip(steps, whole, t),
    }),
    <WorkoutDays key="workouts" overview={overview} />,
    metricBars("exerciseMinutes", colors.brand, {
      goal: ACTIVITY_GOAL_MINUTES,
      chip: goalChip(
        exercise.at(-1) ?? null,
        ACTIVITY_GOAL_MINUTES,
        (value) => t("app.day.minutesShort", { minutes: whole(Math.round(value)) }),
        t,
      ),
    }),
    metricBars("caloriesBurned", colors.brand, {
      chip: averageChip(
        seriesOf("caloriesBurned"),
        (value) => `${whole(value)} ${t("app.dayMetrics.units.kcal")}`,
        t,
      ),
    }),
    metricBars("distance", colors.brand, {
      chip:
        distance.length === 0
          ? { label: t("mobile.health.chips.noData") }
          : {
              label: t("mobile.health.chips.thisWeek", {
                value: `${tenths(total)} ${t(isImperial ? "app.dayMetrics.units.mi" : "app.dayMetrics.units.km")}`,
              }),
            },
    }),
    floors.some((value) => value !== null)
      ? metricBars("floors", colors.brand, { chip: averageChip(floors, whole, t) })
      : null,
  ];
}

function WorkoutDays({ overview: { t, week, colors, whole, labels } }: { overview: Overview }) {
  const trained = week.dates.map((date): number => (week.workoutDates.has(date) ? 1 : 0));
  const count = trained.filter(Boolean).length;
  return (
    <HealthMetricCard
      title={t("mobile.health.workoutDays")}
      icon="ph-barbell"
      accent={colors.brand}
      value={t("mobile.health.ofDays", { count: whole(count), total: whole(week.dates.length) })}
      chart={<WeekBars values={trained} color={colors.brand} binary />}
      labels={labels}
      chip={
        trained.at(-1)
          ? { label: t("mobile.health.chips.trainedToday"), tone: "success" }
          : { label: t("mobile.health.chips.thisWeek", { value: whole(count) }) }
      }
    />
  );
}
