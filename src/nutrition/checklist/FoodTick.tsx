import { useEffect, useRef } from "react";
import Animated, {
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withTiming,
} from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { Icon } from "@/ui/Icon";
import { NATIVE_THEMED } from "@/ui/theme/palettes";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { schemeOf, semanticColor } from "@/ui/theme/tokens";

const BOX = { width: 26, height: 26, borderWidth: 1.5, borderRadius: 8 };
const FILLING = { duration: 150 };
const BUMP = 1.2;
const BUMPING = { duration: 120 };

/** The box of a planned food: ticked, crossed out with a line, or empty. */
export function FoodTick({ isChecked, isSkipped }: { isChecked: boolean; isSkipped: boolean }) {
  const { isDark } = useAppTheme();
  const reducedMotion = useReducedMotion();
  const fill = useSharedValue(isChecked ? 1 : 0);
  const scale = useSharedValue(1);
  const wasChecked = useRef(isChecked);

  useEffect(() => {
    if (wasChecked.current === isChecked) return;
    wasChecked.current = isChecked;
    const target = isChecked ? 1 : 0;
    fill.set(reducedMotion ? target : withTiming(target, FILLING));
    if (isChecked && !reducedMotion)
      scale.set(withSequence(withTiming(BUMP, BUMPING), withTiming(1, BUMPING)));
  }, [fill, scale, isChecked, reducedMotion]);

  const empty = semanticColor(isSkipped ? "surface-2" : "surface", isDark);
  const border = NATIVE_THEMED[schemeOf(isDark)].field;
  const brand = semanticColor("brand", isDark);
  const box = useAnimatedStyle(() => ({
    backgroundColor: interpolateColor(fill.get(), [0, 1], [empty, brand]),
    borderColor: interpolateColor(fill.get(), [0, 1], [border, brand]),
    transform: [{ scale: scale.get() }],
  }));
  const check = useAnimatedStyle(() => ({ opacity: fill.get() }));

  return (
    <Animated.View className="items-center justify-center" style={[BOX, box]}>
      {isSkipped && !isChecked ? <Icon n="ph-minus" s={14} className="text-m-muted" /> : null}
      <Animated.View className="absolute" style={check}>
        <Icon n="ph-check" s={16} className="text-on-brand" />
      </Animated.View>
    </Animated.View>
  );
}
