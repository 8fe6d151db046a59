import { useEffect, useState } from "react";
import { AccessibilityInfo } from "react-native";
import { useReducedMotion as useSettingAtStart } from "react-native-reanimated";

/** Whether the user has asked the system for less motion. Known at the first drawing, and follows changes. */
export function useReducedMotion(): boolean {
  const [reduced, setReduced] = useState(useSettingAtStart());
  useEffect(() => {
    const change = AccessibilityInfo.addEventListener("reduceMotionChanged", setReduced);
    AccessibilityInfo.isReduceMotionEnabled().then(setReduced, () => undefined);
    return () => change.remove();
  }, []);
  return reduced;
}
