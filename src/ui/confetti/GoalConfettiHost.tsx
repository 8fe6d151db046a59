import { useState } from "react";
import { now } from "@/platform/clock";
import { GoalConfetti } from "./GoalConfetti";
import { latestBurst, NO_BURST } from "./goal-burst";

/**
 * A new host still plays a burst of this age: a page that closes as the goal is reached leaves it to the one beneath.
 */
const STILL_NEW_MS = 1000;

/** Plays every burst of confetti on the page in front. */
export function GoalConfettiHost() {
  const burst = latestBurst.useValue();
  const [playsFrom] = useState(() => now() - STILL_NEW_MS);
  return <GoalConfetti {...(burst.burstKey > playsFrom ? burst : NO_BURST)} />;
}
