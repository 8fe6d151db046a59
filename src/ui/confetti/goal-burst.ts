import { now } from "@/platform/clock";
import { emitAppEvent, onAppEvent } from "@/platform/events";

export interface BurstOrigin {
  x: number;
  y: number;
}

export interface GoalBurst {
  /** When it was fired, in milliseconds; 0 for none yet. */
  burstKey: number;
  /** On the screen; null for its usual place. */
  origin: BurstOrigin | null;
}

const BURST = "korvane:goal-burst";

/** Throws confetti over whatever is on screen. */
export const celebrateGoal = (origin: BurstOrigin | null = null): void =>
  emitAppEvent(BURST, { burstKey: now(), origin } satisfies GoalBurst);

export const onGoalBurst = (listener: (burst: GoalBurst) => void): (() => void) =>
  onAppEvent<GoalBurst>(BURST, listener);
