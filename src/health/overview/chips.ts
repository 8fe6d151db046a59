import { SLEEP_GOAL_HOURS } from "@/domain/day/goals";
import { roundTo } from "@/domain/numbers";
import type { Translate } from "@/i18n/translate";
import type { HealthChipProps } from "../cards/HealthChip";

type Format = (value: number) => string;
type Series = readonly (number | null)[];

/** Sleeping nearly as long as intended is enough. */
const SLEEP_MET_MINUTES = SLEEP_GOAL_HOURS * 60 * 0.875;

const goalMet = (t: Translate): HealthChipProps => ({
  label: t("mobile.health.chips.goalMet"),
  tone: "success",
});

/** How far it is to the goal; null without one. */
export function goalChip(
  value: number | null,
  goal: number | null,
  format: Format,
  t: Translate,
): HealthChipProps | null {
  if (!goal) return null;
  const left = goal - (value ?? 0);
  return left > 0 ? { label: t("mobile.health.chips.left", { value: format(left) }) } : goalMet(t);
}

/** The mean of the days that have a value. */
export function averageChip(series: Series, format: Format, t: Translate): HealthChipProps {
  const known = series.filter((value) => value !== null);
  if (known.length === 0) return { label: t("mobile.health.chips.noData") };
  const mean = known.reduce((sum, value) => sum + value, 0) / known.length;
  return { label: t("mobile.health.chips.average", { value: format(mean) }) };
}

const sleepText = (minutes: number, t: Translate): string => {
  const whole = roundTo(minutes);
  return t("app.day.sleepDurationValue", { hours: Math.floor(whole / 60), minutes: whole % 60 });
};

export function sleepChip(series: Series, t: Translate): HealthChipProps {
  const today = series.at(-1) ?? null;
  if (today === null) return averageChip(series, (minutes) => sleepText(minutes, t), t);
  return today >= SLEEP_MET_MINUTES
    ? goalMet(t)
    : { label: t("mobile.health.chips.goalNotMet"), tone: "warning" };
}

/** Unlike other goals, that for calories can be missed by too much. */
export function calorieChip(
  eaten: number | null,
  target: number,
  format: Format,
  t: Translate,
): HealthChipProps | null {
  const over = (eaten ?? 0) - target;
  return over > 0
    ? { label: t("mobile.health.chips.over", { value: format(over) }), tone: "warning" }
    : goalChip(eaten, target, format, t);
}
