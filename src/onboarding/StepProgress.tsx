import { useEffect } from "react";
import { View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";

const HEIGHT = 6;

/** A bar that grows with every step. */
export function StepProgress({ label, percent }: { label: string; percent: number }) {
  const shown = useSharedValue(percent);
  useEffect(() => {
    shown.set(withTiming(percent, { duration: 450 }));
  }, [percent, shown]);
  const width = useAnimatedStyle(() => ({ width: `${shown.get()}%` }));

  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
      className="flex-1 overflow-hidden rounded-full bg-m-action"
      style={{ height: HEIGHT }}
    >
      <Animated.View style={[{ height: HEIGHT }, width]}>
        <View className="flex-1 rounded-full bg-m-primary" />
      </Animated.View>
    </View>
  );
}
