import type { ViewStyle } from "react-native";
import { startedRightToLeft } from "./layout-direction";

// The sliding row reckons with left and right, but takes every browser for one that writes left to right.
export const SWIPE_ROW: ViewStyle | undefined = startedRightToLeft ? { direction: "ltr" } : undefined;
export const SWIPE_CONTENT: ViewStyle | undefined = startedRightToLeft ? { direction: "rtl" } : undefined;
