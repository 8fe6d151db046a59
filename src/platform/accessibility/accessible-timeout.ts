import { AccessibilityInfo } from "react-native";

/** The phone's setting "Time to take action", in milliseconds; 0 if it isn't set. */
let needed = 0;

async function ask() {
  needed = (await AccessibilityInfo.getRecommendedTimeoutMillis(0)) || 0;
}
void ask();

/** How long something with an action stays, in milliseconds: as planned, or as long as this person needs. */
export function accessibleTimeout(planned: number): number {
  // The response comes too late for this call, but the next one has the current setting.
  void ask();
  return Math.max(planned, needed);
}
