import { useSafeAreaInsets } from "react-native-safe-area-context";

export const BAR_HEIGHT = 64;
/** The width between the two groups of tabs, for the round button. */
export const CENTRE_WIDTH = 68;

const SMALLEST_OFFSET = 12;
const ABOVE_BAR = 16;
const FADE_ABOVE_BAR = 28;

/** The position of the floating bar and what depends on it, for the phone's inset at the lower edge. */
export function barPlace(bottomInset: number) {
  const offset = Math.max(SMALLEST_OFFSET, bottomInset);
  return {
    offset,
    /** The middle of the bar, from the screen's lower edge. */
    centerBottom: offset + BAR_HEIGHT / 2,
    fadeHeight: offset + BAR_HEIGHT + FADE_ABOVE_BAR,
    clearance: offset + BAR_HEIGHT + ABOVE_BAR,
  };
}

export const useBarPlace = () => barPlace(useSafeAreaInsets().bottom);

/** The padding at the end of a page, so that its last card can be scrolled clear of the bar. */
export const useTabBarClearance = (): number => useBarPlace().clearance;
