import { now } from "@/platform/clock";
import { createValueStore } from "@/platform/value-store";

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

export const NO_BURST: GoalBurst = { burstKey: 0, origin: null };

export const latestBurst = createValueStore(NO_BURST);

/** Throws confetti over whatever is on screen. */
export const celebrateGoal = (origin: BurstOrigin | null = null): void =>
  latestBurst.set({ burstKey: now(), origin });
