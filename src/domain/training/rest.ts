import { now } from "@/platform/clock";
import { numberOrNull, numberOrZero, roundTo } from "../numbers";

/** A rest between two sets, kept by its end so that time in the background counts. */
export type Rest = {
  /** Milliseconds since the epoch. */
  endsAt: number;
  /** Its whole length in seconds, extensions included. */
  totalSeconds: number;
};

export type RestStatus = "idle" | "running" | "finished";

// A rest that ended longer ago belongs to a workout that nobody is doing any more.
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

/** The rest in a stored text, or null where there is none that still matters. */
export function restFromStored(text: string | null | undefined, at = now()): Rest | null {
  try {
    const stored = JSON.parse(text ?? "null");
    const endsAt = numberOrNull(stored?.endsAt);
    const totalSeconds = numberOrNull(stored?.totalSeconds);
    if (endsAt === null || totalSeconds === null || at - endsAt > FORGOTTEN_AFTER_MS) return null;
    return { endsAt, totalSeconds };
  } catch {
    return null;
  }
}
