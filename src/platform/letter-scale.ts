import { useSyncExternalStore } from "react";
import { Dimensions } from "react-native";

const subscribe = (onChange: () => void) => {
  const subscription = Dimensions.addEventListener("change", onChange);
  return () => subscription.remove();
};
const read = () => Math.max(1, Dimensions.get("window").fontScale);

/** How much larger than usual a person wants letters; 1 also for who wants them smaller. */
export const useLetterScale = (): number => useSyncExternalStore(subscribe, read);
