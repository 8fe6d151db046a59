import type { ViewProps } from "react-native";
import { steppedByArrowKeys } from "@/platform/keyboard/arrow-keys";

interface Adjustable {
  label: string;
  /** The value as it is read out. */
  value: string;
  step: (direction: 1 | -1) => void;
}

/** Makes a view with its content a single control, which screen readers and arrow keys can adjust. */
export const adjustable = ({ label, value, step }: Adjustable): ViewProps => ({
  accessible: true,
  accessibilityRole: "adjustable",
  accessibilityLabel: label,
  "aria-valuetext": value,
  // After a step, phones announce the new value by themselves only if it is a number without a text.
  "aria-live": "polite",
  accessibilityActions: [{ name: "increment" }, { name: "decrement" }],
  onAccessibilityAction: ({ nativeEvent }) => step(nativeEvent.actionName === "increment" ? 1 : -1),
  ...steppedByArrowKeys(step),
});
