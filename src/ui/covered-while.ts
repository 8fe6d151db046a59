import type { View } from "react-native";
import { keepStopsOut } from "@/platform/keyboard-stops";

/** For the view around what something lies over: neither a screen reader nor the keyboard finds anything there. */
export const coveredWhile = (isCovered: boolean) => ({
  "aria-hidden": isCovered,
  ref: (element: View | null) => keepStopsOut(element, isCovered),
});
