import { useEffect } from "react";
import Animated, {
  Easing,
  useAnimatedProps,
  useSharedValue,
  withSequence,
  withTiming,
} from "react-native-reanimated";
import { Circle, Ellipse, Path } from "react-native-svg";
import { ANGRY_BROWS, CLOSED_EYES, EYE_RADIUS, EYES, eyeOpening } from "./bowl-shapes";
import type { BowlLoopClock } from "./use-bowl-loop-clock";

const AnimatedEllipse = Animated.createAnimatedComponent(Ellipse);
const WINKING = { duration: 250, easing: Easing.inOut(Easing.ease) };

interface MovingEyesProps {
  color: string;
  clockSeconds: BowlLoopClock["clockSeconds"];
  index: number;
  shouldWink: boolean;
}

function MovingEyes({ color, clockSeconds, index, shouldWink }: MovingEyesProps) {
  const wink = useSharedValue(0);
  useEffect(() => {
    if (shouldWink) wink.set(withSequence(withTiming(1, WINKING), withTiming(0, WINKING)));
  }, [wink, shouldWink]);
  const first = useAnimatedProps(() => ({ ry: EYE_RADIUS * eyeOpening(clockSeconds.get(), index) }));
  const second = useAnimatedProps(() => ({
    ry: EYE_RADIUS * eyeOpening(clockSeconds.get(), index) * (1 - 0.9 * wink.get()),
  }));
  return (
    <>
      <AnimatedEllipse {...EYES[0]} rx={EYE_RADIUS} fill={color} animatedProps={first} />
      <AnimatedEllipse {...EYES[1]} rx={EYE_RADIUS} fill={color} animatedProps={second} />
    </>
  );
}

export interface BowlFaceProps {
  color: string;
  eyes: "open" | "closed" | "angry";
  isBlinking: boolean;
  shouldWink: boolean;
  index: number;
  /** Undefined if the bowl must not move. */
  clock: BowlLoopClock | undefined;
}

export function BowlFace({ color, eyes, isBlinking, shouldWink, index, clock }: BowlFaceProps) {
  const line = { stroke: color, strokeLinecap: "round", fill: "none" } as const;
  if (eyes === "angry") return <Path d={ANGRY_BROWS} strokeWidth={7} {...line} />;
  if (eyes === "closed") return <Path d={CLOSED_EYES} strokeWidth={5} {...line} />;
  if (clock && (isBlinking || shouldWink))
    return (
      <MovingEyes color={color} clockSeconds={clock.clockSeconds} index={index} shouldWink={shouldWink} />
    );
  return EYES.map((eye) => <Circle key={eye.cx} {...eye} r={EYE_RADIUS} fill={color} />);
}
