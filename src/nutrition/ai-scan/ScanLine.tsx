import { useEffect } from "react";
import { View } from "react-native";
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { withUniwind } from "uniwind";

const SWEEP = { duration: 1800, easing: Easing.inOut(Easing.ease) };
const THICKNESS = 6;

const Band = withUniwind(Animated.View);

/** A line that moves up and down over a picture. */
export function ScanLine({ height }: { height: number }) {
  const offset = useSharedValue(0);
  useEffect(() => {
    offset.set(0);
    offset.set(withRepeat(withTiming(height - THICKNESS, SWEEP), -1, true));
    return () => cancelAnimation(offset);
  }, [offset, height]);
  const moved = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));
  return (
    <Band
      pointerEvents="none"
      className="absolute inset-x-0 top-0 justify-center bg-brand/45"
      style={[{ height: THICKNESS }, moved]}
    >
      <View className="h-2 bg-brand" />
    </Band>
  );
}
