// Shapes that appear as a line is drawn. All of them follow one progress, which runs from 0 to 1.
import { useEffect } from "react";
import Animated, {
  Easing,
  type SharedValue,
  useAnimatedProps,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import { Circle, Line, Path } from "react-native-svg";
import { areaPath, linePath, type Place } from "@/ui/charts/chart-path";
import { CHART_HEIGHT, lengthOf, SIDE_PADDING } from "./geometry";

const AnimatedPath = Animated.createAnimatedComponent(Path);
const AnimatedCircle = Animated.createAnimatedComponent(Circle);

const DRAWING = { duration: 850, easing: Easing.out(Easing.cubic) };

/** Runs when the chart appears, and again with another key. */
export function useDrawProgress(key: string): SharedValue<number> {
  const progress = useSharedValue(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for what is drawn
  useEffect(() => {
    progress.set(0);
    progress.set(withTiming(1, DRAWING));
  }, [progress, key]);
  return progress;
}

interface DrawnProps {
  places: readonly Place[];
  progress: SharedValue<number>;
  color: string;
}

export function DrawnLine({ places, progress, color, strokeWidth }: DrawnProps & { strokeWidth: number }) {
  const length = lengthOf(places);
  const drawn = useAnimatedProps(() => ({ strokeDashoffset: length * (1 - progress.get()) }));
  return (
    <AnimatedPath
      d={linePath(places)}
      stroke={color}
      strokeWidth={strokeWidth}
      strokeLinejoin="round"
      strokeLinecap="round"
      strokeDasharray={[length, length]}
      fill="none"
      animatedProps={drawn}
    />
  );
}

export function FadingArea({ places, progress, color }: DrawnProps) {
  const faded = useAnimatedProps(() => ({ fillOpacity: 0.12 * progress.get() }));
  return <AnimatedPath d={areaPath(places, CHART_HEIGHT)} fill={color} animatedProps={faded} />;
}

interface PoppingDotProps {
  place: Place;
  /** The dot's place among `count` dots, each of which grows when the line reaches it. */
  index: number;
  count: number;
  progress: SharedValue<number>;
  radius: number;
  fill: string;
  ring: string;
}

export function PoppingDot({ place, index, count, progress, radius, fill, ring }: PoppingDotProps) {
  const grown = useAnimatedProps(() => ({
    r: radius * Math.min(1, Math.max(0, progress.get() * count - index + 0.5)),
  }));
  return (
    <AnimatedCircle
      cx={place.x}
      cy={place.y}
      fill={fill}
      stroke={ring}
      strokeWidth={2}
      animatedProps={grown}
    />
  );
}

/** Placeholder for a line without points. */
export function EmptyLine({ width, color }: { width: number; color: string }) {
  return (
    <Line
      x1={SIDE_PADDING}
      x2={width - SIDE_PADDING}
      y1={CHART_HEIGHT / 2}
      y2={CHART_HEIGHT / 2}
      stroke={color}
      strokeWidth={2}
      strokeDasharray="2 6"
      strokeLinecap="round"
    />
  );
}
