import { useCallback, useEffect, useState } from "react";
import { StyleSheet } from "react-native";
import Animated, { FadeOut, ReduceMotion } from "react-native-reanimated";
import { ANIMATED_MARK_DURATION } from "./AnimatedBrandMark";
import { launchAnimationHasPlayed, markLaunchAnimationPlayed } from "./launch-animation";
import { SplashView } from "./SplashView";

// A fade moves nothing, so it also plays with reduced motion.
const LEAVES = FadeOut.duration(250).reduceMotion(ReduceMotion.Never);
const LONGEST = ANIMATED_MARK_DURATION + 2500;

/** The splash animation, once per run. The first screen already loads beneath it. */
export function LaunchSplashOverlay() {
  const [shown, setShown] = useState(() => !launchAnimationHasPlayed());
  const finish = useCallback(() => {
    markLaunchAnimationPlayed();
    setShown(false);
  }, []);

  // A timeout, in case the end of the animation is never reported.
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
