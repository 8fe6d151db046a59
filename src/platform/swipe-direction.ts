import type { ViewStyle } from "react-native";

/** Styles for a row that slides aside and for what it holds. The phone's rows know their direction by themselves. */
export const SWIPE_ROW: ViewStyle | undefined = undefined;
export const SWIPE_CONTENT: ViewStyle | undefined = undefined;
