import { AccessibilityInfo } from "react-native";

/** What the phone's setting "Time to take action" asks for; 0 where nobody has set it. */
let needed = 0;

async function ask() {
  needed = (await AccessibilityInfo.getRecommendedTimeoutMillis(0)) || 0;
}
void ask();

/** How long something with an action stays, in milliseconds: as planned, or as long as this person needs. */
export function timeToAct(planned: number): number {
  // The phone answers later, and the setting may have changed: the next one goes by it.
  void ask();
  return Math.max(planned, needed);
}
