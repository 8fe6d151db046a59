import { type SharedValue, useAnimatedStyle } from "react-native-reanimated";

/**
 * Lets a drawing in one colour run into the same drawing in another, which lies over it: the browser can't
 * animate the colours of shapes. The lower one stays until it is covered, so that nothing shines through.
 */
export function useFadeOver(progress: SharedValue<number>) {
  const below = useAnimatedStyle(() => ({ opacity: progress.get() < 1 ? 1 : 0 }));
  const above = useAnimatedStyle(() => ({ opacity: progress.get() }));
  return { below, above };
}
