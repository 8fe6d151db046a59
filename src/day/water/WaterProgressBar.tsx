import { useEffect } from "react";
import { View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";
import { WATER_SPRING } from "./WaterGlass";

export function WaterProgressBar({ fillShare }: { fillShare: number }) {
  const color = semanticColor("water", useIsDark());
  const reducedMotion = useReducedMotion();
  const share = useSharedValue(fillShare);
  useEffect(() => {
    share.set(reducedMotion ? fillShare : withSpring(Math.min(1, fillShare), WATER_SPRING));
  }, [share, fillShare, reducedMotion]);
  const filled = useAnimatedStyle(() => ({
    width: `${100 * Math.min(1, Math.max(0, share.get()))}%`,
  }));
  return (
    <View className="h-6 overflow-hidden rounded-full bg-surface-2">
      <Animated.View style={[{ height: 6, borderRadius: 3, backgroundColor: color }, filled]} />
    </View>
  );
}
