import { useEffect, useState } from "react";
import { GoalConfetti } from "./GoalConfetti";
import { type GoalBurst, onGoalBurst } from "./goal-burst";

/** Plays every burst of confetti. The app mounts one, above its screens. */
export function GoalConfettiHost() {
  const [burst, setBurst] = useState<GoalBurst>({ burstKey: 0, origin: null });
  useEffect(() => onGoalBurst(setBurst), []);
  return <GoalConfetti {...burst} />;
}
