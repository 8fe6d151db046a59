import Animated, { type SharedValue, useAnimatedProps } from "react-native-reanimated";
import { Circle, Path } from "react-native-svg";
import { headPlace, lapLength, type RingShape, showsFill, undrawn } from "./ring-shape";

const AnimatedPath = Animated.createAnimatedComponent(Path);
const AnimatedCircle = Animated.createAnimatedComponent(Circle);

interface RingLapsProps {
  shape: RingShape;
  /** How full the ring is at this moment; 1 is one lap. */
  filled: SharedValue<number>;
  /** References to gradients. */
  paint: string;
  shadow: string;
  track: string;
  trackOpacity?: number;
}

/** A ring that fills up, with a second lap over the first. The animation doesn't rerender it. */
export function RingLaps({ shape, filled, paint, shadow, track, trackOpacity = 1 }: RingLapsProps) {
  const { path, width, leastOverflow, shadowLead } = shape;
  const length = lapLength(shape);
  const line = { d: path, fill: "none", strokeWidth: width, strokeLinecap: "round" } as const;
  const dashes = [length, length];

  const firstLap = useAnimatedProps(() => ({
    strokeDashoffset: undrawn(length, filled.get()),
    strokeOpacity: showsFill(filled.get()) ? 1 : 0,
  }));
  const secondLap = useAnimatedProps(() => ({
    strokeDashoffset: undrawn(length, filled.get() - 1),
    strokeOpacity: filled.get() - 1 > leastOverflow ? 1 : 0,
  }));
  const shadowProps = useAnimatedProps(() => {
    const place = headPlace(shape, filled.get(), shadowLead);
    return { cx: place?.x ?? 0, cy: place?.y ?? 0, fillOpacity: place ? 1 : 0 };
  });
  const headProps = useAnimatedProps(() => {
    const place = headPlace(shape, filled.get());
    return { cx: place?.x ?? 0, cy: place?.y ?? 0, fillOpacity: place ? 1 : 0 };
  });

  return (
    <>
      <Path {...line} stroke={track} strokeOpacity={trackOpacity} />
      <AnimatedPath {...line} stroke={paint} strokeDasharray={dashes} animatedProps={firstLap} />
      <AnimatedPath {...line} stroke={paint} strokeDasharray={dashes} animatedProps={secondLap} />
      <AnimatedCircle r={shape.shadowRadius} fill={shadow} animatedProps={shadowProps} />
      <AnimatedCircle r={width / 2} fill={paint} animatedProps={headProps} />
    </>
  );
}
