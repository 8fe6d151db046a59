import { useEffect } from "react";
import { View } from "react-native";
import Animated, { FadeInDown, useAnimatedProps, useSharedValue, withTiming } from "react-native-reanimated";
import Svg, { Circle } from "react-native-svg";
import { useI18n } from "@/i18n/provider";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { groupedNumber } from "../../grouped-number";
import { Num } from "../../Num";
import { Pressable } from "../../Pressable";
import { useSpokenFigures } from "../../spoken-figures";
import { Text } from "../../Text";
import { useAppTheme } from "../../theme/ThemeProvider";
import {
  type MacroAmounts,
  type MacroKey,
  type MacroShares,
  type RingSegment,
  ringSegmentsFor,
} from "./macro-shares";
import { useAnimatedNumber } from "./use-animated-number";
import { useGrowing } from "./use-growing";

const AnimatedCircle = Animated.createAnimatedComponent(Circle);

const DIMMING = { duration: 220 };
const DIMMED = 0.25;
const INVISIBLE_BELOW = 0.05;
const ARRIVES = FadeInDown.duration(180);

interface ArcProps {
  segment: RingSegment;
  index: number;
  size: number;
  strokeWidth: number;
  linecap: "round" | "butt";
  isDimmed: boolean;
}

/** One macro's part of the ring; it grows from where it starts. */
function Arc({ segment, index, size, strokeWidth, linecap, isDimmed }: ArcProps) {
  const { macro } = useAppTheme();
  const reducedMotion = useReducedMotion();
  const length = useGrowing(segment.length, index);
  const opacity = useSharedValue(1);
  const radius = (size - strokeWidth) / 2;
  const circumference = 2 * Math.PI * radius;

  useEffect(() => {
    const target = isDimmed ? DIMMED : 1;
    opacity.set(reducedMotion ? target : withTiming(target, DIMMING));
  }, [opacity, isDimmed, reducedMotion]);

  const drawn = useAnimatedProps(() => ({
    strokeDashoffset: circumference - Math.max(0, length.get()),
    strokeOpacity: length.get() > INVISIBLE_BELOW ? opacity.get() : 0,
  }));
  return (
    <AnimatedCircle
      cx={size / 2}
      cy={size / 2}
      r={radius}
      fill="none"
      stroke={macro(segment.key).ink}
      strokeWidth={strokeWidth}
      strokeLinecap={linecap}
      strokeDasharray={[circumference, circumference]}
      transform={`rotate(${segment.start - 90} ${size / 2} ${size / 2})`}
      animatedProps={drawn}
    />
  );
}

interface CentreProps {
  macros: MacroAmounts;
  focusedKey: MacroKey | null;
}

/** The calories, or the grams of the macro that was chosen. */
function RingCentre({ macros, focusedKey }: CentreProps) {
  const { t } = useI18n();
  const { macro } = useAppTheme();
  const say = useSpokenFigures();
  const calories = useAnimatedNumber(macros.calories);
  const grams = useAnimatedNumber(focusedKey ? macros[focusedKey] : 0, 1);
  const shown = focusedKey ? `${grams} ${t("coach.nutrition.units.g")}` : groupedNumber(calories);
  return (
    <View pointerEvents="none" className="absolute inset-0 items-center justify-center px-16">
      <Animated.View key={focusedKey} entering={ARRIVES} style={{ alignItems: "center", maxWidth: "100%" }}>
        <Num
          accessibilityLabel={say(shown)}
          adjustsFontSizeToFit
          className="text-center font-semibold text-22"
        >
          {shown}
        </Num>
        <Text
          variant="caption"
          tone="secondary"
          numberOfLines={1}
          adjustsFontSizeToFit
          className="uppercase"
          style={focusedKey && { color: macro(focusedKey).ink }}
        >
          {t(focusedKey ? `coach.nutrition.${focusedKey}` : "coach.nutrition.kcal")}
        </Text>
      </Animated.View>
    </View>
  );
}

export interface MacroRingProps extends CentreProps {
  shares: MacroShares;
  onPress?: () => void;
  size?: number;
  strokeWidth?: number;
}

/** A ring in which each macro takes its share of the calories. */
export function MacroRing({
  shares,
  macros,
  focusedKey,
  onPress,
  size = 120,
  strokeWidth = 11,
}: MacroRingProps) {
  const { palette } = useAppTheme();
  const radius = (size - strokeWidth) / 2;
  const { segments, linecap } = ringSegmentsFor(shares, 2 * Math.PI * radius, strokeWidth);
  const isEmpty = segments.every(({ length }) => length === 0);
  return (
    <Pressable pressScale="button" onPress={onPress} style={{ width: size, height: size }}>
      <Svg width={size} height={size}>
        {isEmpty ? (
          <Circle
            cx={size / 2}
            cy={size / 2}
            r={radius}
            fill="none"
            stroke={palette.divider}
            strokeWidth={strokeWidth}
          />
        ) : null}
        {segments.map((segment, index) => (
          <Arc
            key={segment.key}
            segment={segment}
            index={index}
            size={size}
            strokeWidth={strokeWidth}
            linecap={linecap}
            isDimmed={focusedKey !== null && focusedKey !== segment.key}
          />
        ))}
      </Svg>
      <RingCentre macros={macros} focusedKey={focusedKey} />
    </Pressable>
  );
}
