import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import { Scrim } from "@/ui/Scrim";
import { BACKDROP_COLOR, BACKDROP_OPACITY } from "./backdrop";

const FADE = { duration: 220, reduceMotion: ReduceMotion.Never };

/** The bar's share of the darkened screen. While the menu is open, a touch on a tab only closes it. */
export function BarDim({ isOpen, onPress }: { isOpen: boolean; onPress: () => void }) {
  const barDim = useSharedValue(isOpen ? 1 : 0);
  useEffect(() => barDim.set(withTiming(isOpen ? 1 : 0, FADE)), [isOpen, barDim]);
  const style = useAnimatedStyle(() => ({ opacity: barDim.get() * BACKDROP_OPACITY }));
  return (
    <View pointerEvents={isOpen ? "auto" : "none"} className="absolute -inset-1 overflow-hidden rounded-full">
      <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: BACKDROP_COLOR }, style]} />
      {isOpen ? <Scrim className="rounded-full" onPress={onPress} /> : null}
    </View>
  );
}
