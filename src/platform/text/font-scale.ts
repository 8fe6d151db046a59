import { useSyncExternalStore } from "react";
import { Dimensions } from "react-native";

const subscribe = (onChange: () => void) => {
  const subscription = Dimensions.addEventListener("change", onChange);
  return () => subscription.remove();
};
// Android reports 1.2999999523 for 130 %.
const read = () => Math.max(1, Math.round(Dimensions.get("window").fontScale * 100) / 100);

/** The system's font scale, but at least 1. */
export const useFontScale = (): number => useSyncExternalStore(subscribe, read);
