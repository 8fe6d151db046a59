import { useCallback, useEffect, useState } from "react";
import { StyleSheet } from "react-native";
import Animated, { FadeOut, ReduceMotion } from "react-native-reanimated";
import { ANIMATED_MARK_DURATION } from "./AnimatedBrandMark";
import { launchAnimationHasPlayed, markLaunchAnimationPlayed } from "./launch-animation";
import { SplashView } from "./SplashView";

// A fade moves nothing, so it also stays for people who want less motion.
const LEAVES = FadeOut.duration(250).reduceMotion(ReduceMotion.Never);
const LONGEST = ANIMATED_MARK_DURATION + 2500;

/** Covers the app once per run while the mark draws itself; beneath it the first screen already loads. */
export function LaunchSplashOverlay() {
  const [shown, setShown] = useState(() => !launchAnimationHasPlayed());
  const finish = useCallback(() => {
    markLaunchAnimationPlayed();
    setShown(false);
  }, []);

  // An animation whose end is never reported must not lock anybody out.
  useEffect(() => {
    if (!shown) return;
    const timer = setTimeout(finish, LONGEST);
    return () => clearTimeout(timer);
  }, [shown, finish]);

  if (!shown) return null;
  return (
    <Animated.View exiting={LEAVES} style={StyleSheet.absoluteFill}>
      <SplashView onAnimationEnd={finish} />
    </Animated.View>
  );
}
