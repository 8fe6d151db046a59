import { useEffect } from "react";
import { type DimensionValue, type StyleProp, View, type ViewStyle } from "react-native";
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { withUniwind } from "uniwind";
import { cn, defaultRadius } from "../cn";

export interface SkeletonProps {
  width?: DimensionValue;
  height?: DimensionValue;
  circle?: boolean;
  className?: string;
  style?: StyleProp<ViewStyle>;
}

const Fill = withUniwind(Animated.View);
const PULSE = { duration: 700, easing: Easing.inOut(Easing.ease) };

/** A pulsing placeholder for content that is loading. */
export function Skeleton({ width, height, circle = false, className, style }: SkeletonProps) {
  const opacity = useSharedValue(1);
  useEffect(() => {
    opacity.set(withRepeat(withTiming(0.45, PULSE), -1, true));
    return () => cancelAnimation(opacity);
  }, [opacity]);
  const pulse = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <View
      className={cn(
        "overflow-hidden",
        defaultRadius(circle ? "rounded-full" : "rounded-12", className),
        className,
      )}
      style={[{ width, height }, style]}
    >
      <Fill className="absolute inset-0 bg-skeleton" style={pulse} />
    </View>
  );
}
