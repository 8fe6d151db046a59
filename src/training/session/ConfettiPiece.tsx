import { useEffect } from "react";
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from "react-native-reanimated";

export interface FallingPiece {
  pieceIndex: number;
  leftPercent: number;
  delayMilliseconds: number;
  durationMilliseconds: number;
  driftPixels: number;
  rotationDegrees: number;
  widthPixels: number;
  heightPixels: number;
  color: string;
}

const SLOWING = Easing.bezier(0.25, 0.6, 0.4, 1);

/** A strip that falls from above the screen to below it. */
export function ConfettiPiece({ piece, screenHeight }: { piece: FallingPiece; screenHeight: number }) {
  const { delayMilliseconds, durationMilliseconds, driftPixels, rotationDegrees } = piece;
  const progress = useSharedValue(0);
  useEffect(() => {
    const fall = withTiming(1, { duration: durationMilliseconds, easing: SLOWING });
    progress.set(withDelay(delayMilliseconds, fall));
  }, [progress, delayMilliseconds, durationMilliseconds]);
  const falling = useAnimatedStyle(() => {
    const p = progress.get();
    return {
      opacity: 1 - 0.1 * p,
      transform: [
        { translateY: screenHeight * (1.2 * p - 0.1) },
        { translateX: p * driftPixels },
        { rotate: `${p * rotationDegrees}deg` },
      ],
    };
  });
  const look = {
    position: "absolute",
    top: 0,
    left: `${piece.leftPercent}%`,
    width: piece.widthPixels,
    height: piece.heightPixels,
    borderRadius: 2,
    backgroundColor: piece.color,
  } as const;
  return <Animated.View style={[look, falling]} />;
}
