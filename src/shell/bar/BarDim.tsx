import { useEffect } from "react";
import { View } from "react-native";
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import { Scrim } from "@/ui/Scrim";
import { withAlpha } from "@/ui/theme/color-math";
import { BACKDROP_COLOR, BACKDROP_OPACITY } from "./backdrop";

const FADE = { duration: 220, reduceMotion: ReduceMotion.Never };

// Covers the anti-aliased edge of the bar's curves, which would shine out from under the dim.
const SOFT_EDGE = { boxShadow: `0px 0px 1px 0.5px ${withAlpha(BACKDROP_COLOR, 0.7)}` };

/** Dims the bar along with the screen. While the menu is open, a touch on a tab only closes it. */
export function BarDim({ isOpen, onPress }: { isOpen: boolean; onPress: () => void }) {
  const barDim = useSharedValue(isOpen ? 1 : 0);
  useEffect(() => barDim.set(withTiming(isOpen ? 1 : 0, FADE)), [isOpen, barDim]);
  const style = useAnimatedStyle(() => ({ opacity: barDim.get() * BACKDROP_OPACITY }));
  return (
    <View pointerEvents={isOpen ? "auto" : "none"} className="absolute -inset-1">
      <Animated.View
        className="absolute inset-0 rounded-full"
        style={[{ backgroundColor: BACKDROP_COLOR }, SOFT_EDGE, style]}
      />
      {isOpen ? <Scrim className="rounded-full" onPress={onPress} /> : null}
    </View>
  );
}
