import { now } from "@/platform/clock";
import { daysBetween, parseTimestamp } from "../dates";
import { MUSCLE_GROUPS, type RecoveryGroup } from "../day/muscle-groups";
import type { MusculatureStatus } from "./records";

export type RecoveryBucket = "fatigued" | "moderate" | "fresh";

export interface MuscleState {
  bucket: RecoveryBucket;
  /** The group was trained along with another one. */
  isSecondary: boolean;
}

/** Without an entry a group was never trained. */
export type MuscleStateMap = Partial<Record<RecoveryGroup, MuscleState>>;

export interface RecoveryRow {
  group: RecoveryGroup;
  /** Whole days since the training; null for never. */
  days: number | null;
  bucket: RecoveryBucket;
}

type Times = Readonly<Record<string, string>> | null | undefined;

const daysSince = (times: Times, group: RecoveryGroup, at: number): number | null =>
  daysBetween(parseTimestamp(times?.[group]), at);

export function recoveryBucket(days: number | null): RecoveryBucket {
  if (days === null || days >= 7) return "fresh";
  return days <= 2 ? "fatigued" : "moderate";
}

function stateOf(primary: number | null, secondary: number | null): MuscleState | null {
  if (primary !== null && (secondary === null || primary <= secondary))
    return { bucket: recoveryBucket(primary), isSecondary: false };
  return secondary === null ? null : { bucket: recoveryBucket(secondary), isSecondary: true };
}

/** How rested each group is that was ever trained. The more recent training decides. */
export function muscleMapStates(status: MusculatureStatus | null | undefined, at = now()): MuscleStateMap {
  const states: MuscleStateMap = {};
  for (const group of MUSCLE_GROUPS) {
    const state = stateOf(
      daysSince(status?.lastTrainedPrimary, group, at),
      daysSince(status?.lastTrainedSecondary, group, at),
    );
    if (state) states[group] = state;
  }
  return states;
}

/** All groups, the ones trained last first. */
export const muscleRecoveryRows = (lastTrained: Times, at = now()): RecoveryRow[] =>
  MUSCLE_GROUPS.map((group) => {
    const days = daysSince(lastTrained, group, at);
    return { group, days, bucket: recoveryBucket(days) };
  }).sort((a, b) => {
    const [first, second] = [a.days ?? Number.POSITIVE_INFINITY, b.days ?? Number.POSITIVE_INFINITY];
    return first === second ? 0 : first - second;
  });
