import type { View } from "react-native";
import { setInert } from "@/platform/accessibility/inert";

/** Props for the view behind an overlay: they hide its content from screen readers and the keyboard. */
export const inertWhile = (isCovered: boolean) => ({
  "aria-hidden": isCovered,
  ref: (element: View | null) => setInert(element, isCovered),
});
