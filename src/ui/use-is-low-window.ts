import { useWindowDimensions } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useFontScaledSize } from "./font-scaling";

/** At the usual font size. */
const ENOUGH = 800;

/**
 * Whether the window is so low that a large picture would push something important out of view. With large letters it is
 * on every phone.
 */
export function useIsLowWindow(): boolean {
  const { top, bottom } = useSafeAreaInsets();
  return useWindowDimensions().height - top - bottom < useFontScaledSize(ENOUGH, ENOUGH);
}
