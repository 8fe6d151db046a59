import { useEffect } from "react";
import { View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { cn, defaultRadius } from "./cn";

export interface LinearProgressProps {
  /** Percent. */
  value?: number;
  height?: number;
  barClassName?: string;
  trackClassName?: string;
  className?: string;
}

export function LinearProgress({
  value = 0,
  height = 4,
  barClassName,
  trackClassName = "bg-surface-2",
  className,
}: LinearProgressProps) {
  const percent = Math.min(Math.max(value, 0), 100) || 0;
  const shown = useSharedValue(0);
  useEffect(() => {
    shown.set(withTiming(percent, { duration: 400 }));
  }, [percent, shown]);
  const width = useAnimatedStyle(() => ({ width: `${shown.get()}%` }));

  return (
    <View
      accessibilityRole="progressbar"
      accessibilityValue={{ min: 0, max: 100, now: Math.round(percent) }}
      className={cn(
        "w-full overflow-hidden",
        defaultRadius("rounded-full", className),
        trackClassName,
        className,
      )}
      style={{ height }}
    >
      <Animated.View style={[{ height }, width]}>
        <View className={cn("flex-1 rounded-full bg-brand", barClassName)} />
      </Animated.View>
    </View>
  );
}
