import { type SharedValue, useAnimatedStyle } from "react-native-reanimated";

/**
 * Cross-fades two copies of a drawing in different colours, since the browser can't animate the colours of shapes. The
 * lower copy stays opaque until it is covered, so that nothing shines through.
 */
export function useFadeOver(progress: SharedValue<number>) {
  const below = useAnimatedStyle(() => ({ opacity: progress.get() < 1 ? 1 : 0 }));
  const above = useAnimatedStyle(() => ({ opacity: progress.get() }));
  return { below, above };
}
