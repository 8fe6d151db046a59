import { useSyncExternalStore } from "react";
import { Dimensions } from "react-native";

const subscribe = (onChange: () => void) => {
  const subscription = Dimensions.addEventListener("change", onChange);
  return () => subscription.remove();
};
// Android says 1.2999999523 where somebody has chosen 130 %.
const read = () => Math.max(1, Math.round(Dimensions.get("window").fontScale * 100) / 100);

/** How much larger than usual a person wants letters; 1 also for who wants them smaller. */
export const useLetterScale = (): number => useSyncExternalStore(subscribe, read);
