import { useEffect } from "react";
import { View } from "react-native";
import Animated, { Easing, FadeIn, useSharedValue, withDelay, withTiming } from "react-native-reanimated";
import Svg, { Defs, LinearGradient, Path, Stop } from "react-native-svg";
import { numberOrZero, roundTo } from "@/domain/numbers";
import { MACRO_ICON_SRC } from "@/domain/nutrition/macros";
import type { Macros } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { Card } from "@/ui/Card";
import { FigureText } from "@/ui/forms/FigureText";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";
import { useCountUp } from "@/ui/use-count-up";
import { HeadShadow } from "./HeadShadow";
import { RingIcon } from "./RingIcon";
import { baselineShift, RingLabel } from "./RingLabel";
import { RingLaps } from "./RingLaps";
import { RING_KEYS, type RingKey, SHINY_RING_COLORS } from "./ring-colors";
import { MOST_LAPS, type RingShape, ringFigure, shareOfGoal } from "./ring-shape";

const BOX = 246;
export const DAILY_TOTALS_HEIGHT = BOX;
const CENTER = BOX / 2;
const ICON_SIZE = 22;
const LABEL_SIZE = 11;
const LABEL_OFFSET = 17;
const INSET = baselineShift(LABEL_SIZE);
const STAGGER_MS = 110;
const FILL_MS = 1200;
const FILLING = { duration: FILL_MS, easing: Easing.bezier(0.16, 1, 0.3, 1) };
const SHADOW = "dailyRingCapShadow";
/** The maximum font scale of the text inside the innermost ring. */
const MAX_FONT_SCALE = 1.2;
const IN_MIDDLE = FadeIn.delay(250).duration(420);

const radiusOf = (index: number): number => 113 - 24 * index;

const ringShape = (index: number): RingShape => {
  const r = radiusOf(index);
  const half = `A ${r} ${r} 0 0 1 ${CENTER}`;
  return {
    path: `M ${CENTER} ${CENTER - r} ${half} ${CENTER + r} ${half} ${CENTER - r}`,
    radius: r,
    centerX: CENTER,
    centerY: CENTER,
    direction: 1,
    sweep: 2 * Math.PI,
    width: 20,
    shadowRadius: 12.4,
    shadowLead: 6.4,
    leastOverflow: 0.002,
  };
};

/** The right half of a ring, for its label. */
const labelPath = (index: number): string => {
  const r = radiusOf(index) - INSET;
  return `M ${CENTER} ${CENTER - r} A ${r} ${r} 0 0 1 ${CENTER} ${CENTER + r}`;
};

const paintId = (key: RingKey) => `dailyRingGradient-${key}`;
const pathId = (key: RingKey) => `dailyRingPath-${key}`;

/** Animates from the current level. Only an empty ring starts with a delay, one after another. */
function DailyRing({ ringKey, index, share }: { ringKey: RingKey; index: number; share: number }) {
  const { isDark } = useAppTheme();
  const reducedMotion = useReducedMotion();
  const target = Math.min(share, MOST_LAPS);
  const filled = useSharedValue(reducedMotion ? target : 0);
  useEffect(() => {
    const move = withTiming(target, FILLING);
    const isEmpty = filled.get() === 0;
    filled.set(reducedMotion ? target : isEmpty ? withDelay(STAGGER_MS * index, move) : move);
  }, [filled, target, index, reducedMotion]);
  return (
    <RingLaps
      shape={ringShape(index)}
      filled={filled}
      paint={`url(#${paintId(ringKey)})`}
      shadow={`url(#${SHADOW})`}
      track={semanticColor("surface-2", isDark)}
    />
  );
}

const leftKey = (left: number) =>
  left < 0 ? "app.nutritionScreen.tiles.over" : "app.nutritionScreen.tiles.left";

function CaloriesLeft({ left }: { left: number }) {
  const { t } = useI18n();
  const { isDark } = useAppTheme();
  const shown = useCountUp(Math.abs(left), FILL_MS);
  const color = semanticColor(left < 0 ? "danger" : "ink", isDark);
  return (
    <Animated.View
      pointerEvents="none"
      entering={IN_MIDDLE}
      className="absolute inset-0 items-center justify-center"
    >
      <FigureText size={16} lineHeight={20} maxFontSizeMultiplier={MAX_FONT_SCALE} style={{ color }}>
        {ringFigure(shown)}
      </FigureText>
      <Text tone="secondary" maxFontSizeMultiplier={MAX_FONT_SCALE} className="text-11">
        {t(leftKey(left))}
      </Text>
    </Animated.View>
  );
}

interface NutritionDailyTotalsProps {
  eaten: Macros;
  targets: Macros;
  onOpenTargets?: () => void;
  /** While loading, the rings are empty and without figures. */
  loading?: boolean;
  /** Without a card of its own. */
  isEmbedded?: boolean;
}

/** What was eaten on a day beside its targets, in full rings. */
export function NutritionDailyTotals({
  eaten,
  targets,
  onOpenTargets,
  loading = false,
  isEmbedded = false,
}: NutritionDailyTotalsProps) {
  const { t, locale } = useI18n();
  const amounts = RING_KEYS.map((key) => ({
    key,
    eaten: numberOrZero(eaten[key]),
    target: numberOrZero(targets[key]),
  }));
  const left = roundTo(numberOrZero(targets.calories) - numberOrZero(eaten.calories));
  const label = amounts
    .map((amount) => {
      const figures = `${ringFigure(amount.eaten, locale)} / ${ringFigure(amount.target, locale)}`;
      return amount.key === "calories"
        ? `${t("app.nutritionScreen.unitKcal")} ${figures}`
        : `${t(`coach.nutrition.${amount.key}`)} ${figures} ${t("coach.nutrition.units.g")}`;
    })
    .join(", ");

  const rings = (
    <View style={{ width: BOX, height: BOX, direction: "ltr" }}>
      <Svg width={BOX} height={BOX}>
        <Defs>
          <HeadShadow id={SHADOW} strength={0.6} />
          {RING_KEYS.map((key) => (
            <LinearGradient
              key={key}
              id={paintId(key)}
              gradientUnits="userSpaceOnUse"
              x1={0}
              y1={BOX}
              x2={BOX}
              y2={0}
            >
              <Stop offset={0} stopColor={SHINY_RING_COLORS[key].deep} />
              <Stop offset={1} stopColor={SHINY_RING_COLORS[key].bright} />
            </LinearGradient>
          ))}
          {RING_KEYS.map((key, index) => (
            <Path key={key} id={pathId(key)} d={labelPath(index)} />
          ))}
        </Defs>
        {amounts.map((amount, index) => (
          <DailyRing
            key={amount.key}
            ringKey={amount.key}
            index={index}
            share={loading ? 0 : shareOfGoal(amount.eaten, amount.target)}
          />
        ))}
        {(loading ? [] : amounts).map((amount, index) => {
          const excess = amount.target > 0 ? roundTo(amount.eaten - amount.target) : 0;
          return (
            <RingLabel
              key={amount.key}
              pathId={pathId(amount.key)}
              size={LABEL_SIZE}
              offset={LABEL_OFFSET}
              delay={STAGGER_MS * index}
              label={t("app.nutritionScreen.ringOfTarget", {
                eaten: ringFigure(amount.eaten),
                target: ringFigure(amount.target),
              })}
              excess={excess > 0 ? ` +${ringFigure(excess)}` : undefined}
            />
          );
        })}
      </Svg>
      {RING_KEYS.map((key, index) => (
        <RingIcon
          key={key}
          src={MACRO_ICON_SRC[key]}
          size={ICON_SIZE}
          left={CENTER - ICON_SIZE / 2}
          top={CENTER - radiusOf(index) - ICON_SIZE / 2}
          delay={STAGGER_MS * index}
        />
      ))}
      {loading ? null : <CaloriesLeft left={left} />}
    </View>
  );

  const place = {
    accessible: true,
    accessibilityLabel: loading ? t("loading") : label,
    "aria-valuetext": loading ? "" : `${ringFigure(Math.abs(left), locale)} ${t(leftKey(left))}`,
    className: "items-center",
  } as const;
  if (!isEmbedded) {
    return (
      <Card {...place} className="items-center p-16" onPress={onOpenTargets}>
        {rings}
      </Card>
    );
  }
  return onOpenTargets ? (
    <Pressable {...place} pressScale="none" onPress={onOpenTargets}>
      {rings}
    </Pressable>
  ) : (
    <View {...place}>{rings}</View>
  );
}
