import { View } from "react-native";
import type { HealthDay } from "@/domain/health/records";
import { numberOrZero, roundTo } from "@/domain/numbers";
import { MACRO_ICON_SRC } from "@/domain/nutrition/macros";
import type { Macros } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { Pressable } from "@/ui/Pressable";
import { HalfRingGauge } from "./HalfRingGauge";
import { RING_KEYS, SHINY_RING_COLORS } from "./ring-colors";
import { ringFigure, shareOfGoal } from "./ring-shape";

export interface DayNutritionRingProps {
  eaten: Macros;
  targets: Macros;
  /** Makes the gauge a button. */
  onSetTargets?: () => void;
  loading?: boolean;
  health?: Pick<HealthDay, "connected" | "activeCalories"> | null;
  loggedActivityCalories?: number;
  displayWidth?: number;
}

const whole = (value: unknown): number => roundTo(numberOrZero(value));

/** The larger value, not the sum: both sources may contain the same activity. */
export const burnedCalories = (health: DayNutritionRingProps["health"], logged: unknown): number =>
  Math.max(health?.connected ? whole(health.activeCalories) : 0, whole(logged), 0);

/** What was eaten on a day against its targets. Burned calories raise the calorie target. */
export function DayNutritionRing({
  eaten,
  targets,
  onSetTargets,
  loading = false,
  health = null,
  loggedActivityCalories = 0,
  displayWidth,
}: DayNutritionRingProps) {
  const { t, locale } = useI18n();
  const burned = burnedCalories(health, loggedActivityCalories);
  const amounts = RING_KEYS.map((key) => ({
    key,
    eaten: whole(eaten[key]),
    target: whole(targets[key]) + (key === "calories" ? burned : 0),
  }));
  const rings = amounts.map((amount) => ({
    key: amount.key,
    colors: SHINY_RING_COLORS[amount.key],
    share: loading ? 0 : shareOfGoal(amount.eaten, amount.target),
    label: loading ? null : `${ringFigure(amount.eaten)}/${ringFigure(amount.target)}`,
    iconSource: MACRO_ICON_SRC[amount.key],
  }));
  const spoken = amounts.map((amount) => {
    const unit = t(amount.key === "calories" ? "app.dayMetrics.units.kcal" : "app.day.gramsUnit");
    const figures = `${ringFigure(amount.eaten, locale)} / ${ringFigure(amount.target, locale)}`;
    return `${t(`app.day.${amount.key}`)} ${figures} ${unit}`;
  });
  const label = `${t("app.day.nutritionTitle")}: ${loading ? t("loading") : spoken.join(", ")}`;

  const gauge = <HalfRingGauge idPrefix="dayNutritionHalfRing" rings={rings} displayWidth={displayWidth} />;
  return onSetTargets ? (
    <Pressable
      pressScale="button"
      onPress={onSetTargets}
      accessibilityLabel={label}
      className="justify-center"
    >
      {gauge}
    </Pressable>
  ) : (
    <View accessible accessibilityLabel={label} className="justify-center">
      {gauge}
    </View>
  );
}
