import { useWindowDimensions } from "react-native";

/** A browser has its bars outside the window, whose height changes. */
export const useFreeHeight = (): number => useWindowDimensions().height;
