import { now } from "@/platform/clock";
import { numberBlankAsZero, numberOrZero, roundTo } from "../numbers";

/** A rest between two sets, stored by its end so that it goes on while the app is in the background. */
export type Rest = {
  /** Milliseconds since the epoch. */
  endsAt: number;
  /** Its whole length in seconds, extensions included. */
  totalSeconds: number;
};

export type RestStatus = "idle" | "running" | "finished";

// A rest that ended longer ago belongs to an abandoned workout.
const FORGOTTEN_AFTER_MS = 600_000;

const wholeSeconds = (seconds: unknown): number => Math.max(1, roundTo(numberOrZero(seconds)));

export function startRest(seconds: unknown, at = now()): Rest {
  const totalSeconds = wholeSeconds(seconds);
  return { endsAt: at + totalSeconds * 1000, totalSeconds };
}

/** Lengthens a rest; one that has run out starts again from now. */
export function extendRest(rest: Rest, seconds: unknown, at = now()): Rest {
  const added = wholeSeconds(seconds);
  return { endsAt: Math.max(rest.endsAt, at) + added * 1000, totalSeconds: rest.totalSeconds + added };
}

export const restSecondsLeft = (rest: Rest | null, at = now()): number =>
  rest ? Math.max(0, Math.ceil((rest.endsAt - at) / 1000)) : 0;

export function restStatus(rest: Rest | null, secondsLeft: number): RestStatus {
  if (!rest) return "idle";
  return secondsLeft > 0 ? "running" : "finished";
}

/** Parses a stored rest; null if it is invalid or ended too long ago. */
export function restFromStored(text: string | null | undefined, at = now()): Rest | null {
  try {
    const stored = JSON.parse(text ?? "null");
    const endsAt = numberBlankAsZero(stored?.endsAt);
    const totalSeconds = numberBlankAsZero(stored?.totalSeconds);
    if (endsAt === null || totalSeconds === null || at - endsAt > FORGOTTEN_AFTER_MS) return null;
    return { endsAt, totalSeconds };
  } catch {
    return null;
  }
}
