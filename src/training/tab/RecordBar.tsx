import { useEffect } from "react";
import { View } from "react-native";
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";

const DELAY_MS = 300;
const GROWING = { duration: 1000, easing: Easing.out(Easing.cubic) };

/** A record's weight in proportion to the heaviest one. It grows once, when it first shows. */
export function RecordBar({ shareOfBest }: { shareOfBest: number }) {
  const isMotionReduced = useReducedMotion();
  const progress = useSharedValue(isMotionReduced ? 1 : 0);
  useEffect(() => {
    progress.set(isMotionReduced ? 1 : withDelay(DELAY_MS, withTiming(1, GROWING)));
  }, [progress, isMotionReduced]);
  const width = useAnimatedStyle(() => ({
    width: `${Math.round(shareOfBest * progress.get() * 1000) / 10}%`,
  }));
  return (
    <View className="h-8 overflow-hidden rounded-full bg-surface-2">
      <Animated.View style={[{ height: 8 }, width]}>
        <View className="flex-1 rounded-full bg-brand" />
      </Animated.View>
    </View>
  );
}
