import { useId } from "react";
import { View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import Svg, { Circle, Defs, LinearGradient, Path, Stop } from "react-native-svg";
import { clamp } from "@/domain/numbers";
import { adjustable } from "@/ui/adjustable";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { haptics } from "@/ui/haptics";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { CENTRE, DIAL_SIZE, dialArc, dialFraction, dialPoint, dialValueAt, RADIUS } from "./dial-geometry";

export interface DialColors {
  deep: string;
  bright: string;
}

interface ValueDialProps {
  value: number;
  /** The minimum is 0. */
  maximum: number;
  step: number;
  colors: DialColors;
  /** The value as it is shown and read out. */
  valueLabel: string;
  caption?: string;
  accessibilityLabel: string;
  onChange: (value: number) => void;
}

const STROKE = 22;
/** Longer labels, such as hours and minutes in Arabic, would touch the ring in the large font. */
const FITS = 8;
const BOX = { direction: "ltr", width: DIAL_SIZE, height: DIAL_SIZE } as const;

function DialRing({ fraction, colors }: { fraction: number; colors: DialColors }) {
  const isDark = useIsDark();
  // In browsers SVG ids are global to the page.
  const gradient = useId();
  const arc = dialArc(fraction);
  const thumb = dialPoint(fraction);
  return (
    <Svg width={DIAL_SIZE} height={DIAL_SIZE}>
      <Defs>
        <LinearGradient
          id={gradient}
          gradientUnits="userSpaceOnUse"
          x1={0}
          y1={0}
          x2={DIAL_SIZE}
          y2={DIAL_SIZE}
        >
          <Stop offset="0" stopColor={colors.deep} />
          <Stop offset="1" stopColor={colors.bright} />
        </LinearGradient>
      </Defs>
      <Circle
        cx={CENTRE}
        cy={CENTRE}
        r={RADIUS}
        fill="none"
        stroke={colors.deep}
        strokeOpacity={isDark ? 0.24 : 0.16}
        strokeWidth={STROKE}
      />
      {arc ? (
        <Path d={arc} fill="none" stroke={`url(#${gradient})`} strokeWidth={STROKE} strokeLinecap="round" />
      ) : null}
      <Circle cx={thumb.x} cy={thumb.y} r={14} fill="#FFFFFF" stroke={colors.deep} strokeWidth={3} />
    </Svg>
  );
}

/**
 * A value on a ring, set by a tap or by dragging around it. Large text doesn't fit inside the ring, and is above it.
 */
export function ValueDial({
  value,
  maximum,
  step,
  colors,
  valueLabel,
  caption,
  accessibilityLabel,
  onChange,
}: ValueDialProps) {
  const isAbove = useHasLargeFont();
  const touch = (place: { x: number; y: number }) => {
    const next = dialValueAt(place, { value, maximum, step });
    if (next === value) return;
    void haptics.selection();
    onChange(next);
  };
  const turn = (direction: 1 | -1) => {
    const next = clamp(value + direction * step, 0, maximum);
    if (next !== value) onChange(next);
  };
  // Both callbacks, because a tap only triggers `onBegin`. With a distance of 0, browsers would activate this gesture
  // before that of a sheet around it has begun. Then it couldn't cancel that one, and the sheet would be dragged, too.
  const pan = Gesture.Pan().minDistance(1).runOnJS(true).onBegin(touch).onUpdate(touch);

  const figure = (
    <>
      <Text
        className={cn("font-bold", valueLabel.length > FITS ? "text-24" : "text-32")}
        style={TABULAR_NUMS}
      >
        {valueLabel}
      </Text>
      {caption ? (
        <Text tone="secondary" className="text-13">
          {caption}
        </Text>
      ) : null}
    </>
  );
  const ring = (
    <GestureDetector gesture={pan} touchAction="none">
      <View
        {...adjustable({ label: accessibilityLabel, value: valueLabel, step: turn })}
        className="self-center"
        style={BOX}
      >
        <DialRing fraction={dialFraction(value, maximum)} colors={colors} />
        {isAbove ? null : (
          <View pointerEvents="none" className="absolute inset-0 items-center justify-center">
            {figure}
          </View>
        )}
      </View>
    </GestureDetector>
  );
  if (!isAbove) return ring;
  return (
    <View className="gap-12">
      {/* Hidden, because screen readers get the value from the ring. */}
      <View aria-hidden importantForAccessibility="no-hide-descendants" className="items-center">
        {figure}
      </View>
      {ring}
    </View>
  );
}
