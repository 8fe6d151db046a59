import { WATER_GOAL_LITERS } from "@/domain/day/goals";
import { roundTo } from "@/domain/numbers";
import { roundedMacros } from "@/domain/nutrition/macros";
import { calorieChip, goalChip } from "./chips";
import type { Overview, Series } from "./use-overview";

type Eaten = "calories" | "protein" | "carbs" | "fat";

export function nutritionCards(overview: Overview) {
  const { t, week, colors, whole, tenths, seriesOf, bars, metricBars } = overview;
  // Rounded, as the eaten amounts are: otherwise a day exactly as planned could be "0 kcal over".
  const targets = roundedMacros(week.targets);
  const eaten = (key: Eaten): Series => week.days.map((day) => (day.eaten ? roundTo(day.eaten[key]) : null));
  const grams = (value: number) => `${whole(value)} ${t("app.day.gramsUnit")}`;
  const kcal = (value: number) => `${whole(value)} ${t("app.dayMetrics.units.kcal")}`;
  const textFrom = (series: Series, format: (value: number) => string) => (index: number) => {
    const value = series[index] ?? null;
    return value === null ? null : format(value);
  };

  const macro = (
    key: Exclude<Eaten, "calories">,
    icon: "ph-egg" | "ph-bread" | "ph-drop-half",
    color: string,
  ) => {
    const series = eaten(key);
    const goal = targets[key];
    return bars({
      title: t(`app.day.${key}`),
      icon,
      color,
      series,
      goal,
      textFor: textFrom(series, grams),
      chip: goalChip(series.at(-1) ?? null, goal, grams, t),
    });
  };

  const calories = eaten("calories");
  return [
    bars({
      title: t("mobile.health.calorieIntake"),
      icon: "ph-fork-knife",
      color: colors.brand,
      series: calories,
      goal: targets.calories,
      textFor: textFrom(calories, kcal),
      chip: calorieChip(calories.at(-1) ?? null, targets.calories, kcal, t),
    }),
    metricBars("hydration", colors.quiet, {
      goal: WATER_GOAL_LITERS,
      // In litres for everyone, as the goal is.
      chip: goalChip(
        seriesOf("hydration").at(-1) ?? null,
        WATER_GOAL_LITERS,
        (value) => `${tenths(value)} ${t("app.counts.water.unit")}`,
        t,
      ),
    }),
    macro("protein", "ph-egg", colors.brand),
    macro("carbs", "ph-bread", colors.warm),
    macro("fat", "ph-drop-half", colors.quiet),
  ];
}
