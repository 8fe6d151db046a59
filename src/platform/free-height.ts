import { useSafeAreaFrame, useSafeAreaInsets } from "react-native-safe-area-context";

/**
 * The height between the phone's bars. Not computed from the window's, which includes the lower bar only from Android 15
 * on.
 */
export function useFreeHeight(): number {
  const { top, bottom } = useSafeAreaInsets();
  return useSafeAreaFrame().height - top - bottom;
}
