import { AccessibilityInfo, type HostInstance } from "react-native";

/** Lets a screen reader go on from here. */
export function readFrom(element: HostInstance | null): void {
  if (element) AccessibilityInfo.sendAccessibilityEvent(element, "focus");
}
