import { useEffect, useEffectEvent, useState } from "react";
import { View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withTiming } from "react-native-reanimated";
import { useActiveLocale } from "@/i18n/provider";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { AnimatedBrandMark, MARK_REVEAL_DURATION } from "./AnimatedBrandMark";
import { BrandName } from "./BrandName";
import { productName } from "./brand-tones";
import { launchAnimationHasPlayed } from "./launch-animation";

const NAME_DELAY = MARK_REVEAL_DURATION - 200;

/** Fades in the name while the mark opens its eyes. Without that animation the name is there at once. */
function useNameAppearing() {
  const reducedMotion = useReducedMotion();
  const [appears] = useState(() => !reducedMotion && !launchAnimationHasPlayed());
  const opacity = useSharedValue(appears ? 0 : 1);
  useEffect(() => {
    if (appears) opacity.set(withDelay(NAME_DELAY, withTiming(1, { duration: 300 })));
  }, [appears, opacity]);
  return useAnimatedStyle(() => ({ opacity: opacity.get() }));
}

interface SplashViewProps {
  onMount?: () => void;
  onAnimationEnd?: () => void;
}

/** The brand on an empty screen: at the start, and while a start page finds out who is signed in. */
export function SplashView({ onMount, onAnimationEnd }: SplashViewProps) {
  const name = useNameAppearing();
  const mounted = useEffectEvent(() => onMount?.());
  useEffect(() => mounted(), []);

  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={productName(useActiveLocale())}
      className="flex-1 items-center justify-center gap-16 bg-bg"
    >
      <AnimatedBrandMark size={96} onAnimationEnd={onAnimationEnd} />
      <Animated.View style={name}>
        <BrandName />
      </Animated.View>
    </View>
  );
}
