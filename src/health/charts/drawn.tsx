import { useEffect } from "react";
import Animated, {
  Easing,
  type SharedValue,
  useAnimatedProps,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import { Circle, Line, Path } from "react-native-svg";
import { useReducedMotion } from "@/platform/reduced-motion";
import { CHART_HEIGHT, type ChartPoint, lengthOf, pathThrough, SIDE } from "./chart-frame";

const AnimatedPath = Animated.createAnimatedComponent(Path);
const AnimatedCircle = Animated.createAnimatedComponent(Circle);

const DRAWING = { duration: 850, easing: Easing.out(Easing.cubic) };
const AREA_OPACITY = 0.12;

/** Runs from 0 to 1 when a chart appears, and again when what it shows changes. */
export function useDrawProgress(key: string): SharedValue<number> {
  const reducedMotion = useReducedMotion();
  const progress = useSharedValue(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for what is drawn
  useEffect(() => {
    progress.set(reducedMotion ? 1 : 0);
    if (!reducedMotion) progress.set(withTiming(1, DRAWING));
  }, [key, progress, reducedMotion]);
  return progress;
}

interface Drawn {
  progress: SharedValue<number>;
  color: string;
}

export function DrawnLine({
  points,
  width,
  progress,
  color,
}: Drawn & { points: ChartPoint[]; width: number }) {
  const length = lengthOf(points);
  const line = useAnimatedProps(() => ({ strokeDashoffset: length * (1 - progress.get()) }));
  return (
    <AnimatedPath
      d={pathThrough(points)}
      fill="none"
      stroke={color}
      strokeWidth={width}
      strokeLinejoin="round"
      strokeLinecap="round"
      strokeDasharray={[length, length]}
      animatedProps={line}
    />
  );
}

interface PoppingDotProps extends Drawn, ChartPoint {
  /** Its place among the dots, and how many there are. */
  index: number;
  count: number;
  radius: number;
  fill: string;
}

/** Grows when the line reaches it. */
export function PoppingDot({ x, y, index, count, radius, fill, color, progress }: PoppingDotProps) {
  const dot = useAnimatedProps(() => ({
    r: radius * Math.min(1, Math.max(0, progress.get() * count - index + 0.5)),
  }));
  return <AnimatedCircle cx={x} cy={y} fill={fill} stroke={color} strokeWidth={2} animatedProps={dot} />;
}

export function FadingArea({ points, progress, color }: Drawn & { points: ChartPoint[] }) {
  const area = useAnimatedProps(() => ({ opacity: AREA_OPACITY * progress.get() }));
  const first = points[0];
  const last = points.at(-1);
  if (!first || !last) return null;
  const ground = `L${last.x.toFixed(1)} ${CHART_HEIGHT} L${first.x.toFixed(1)} ${CHART_HEIGHT} Z`;
  return <AnimatedPath d={`${pathThrough(points)} ${ground}`} fill={color} animatedProps={area} />;
}

/** Stands where a line would be if there were anything to draw. */
export const EmptyLine = ({ width, color }: { width: number; color: string }) => (
  <Line
    x1={SIDE}
    x2={width - SIDE}
    y1={CHART_HEIGHT / 2}
    y2={CHART_HEIGHT / 2}
    stroke={color}
    strokeWidth={2}
    strokeLinecap="round"
    strokeDasharray="2 6"
  />
);
