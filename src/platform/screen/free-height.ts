import { useSafeAreaFrame, useSafeAreaInsets } from "react-native-safe-area-context";

/** The height between the phone's bars. */
export function useFreeHeight(): number {
  const { top, bottom } = useSafeAreaInsets();
  return useSafeAreaFrame().height - top - bottom;
}
