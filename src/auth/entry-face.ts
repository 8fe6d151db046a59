import { isIdentityUnreachable } from "@/data/device/offline-session";
import { getPostAuthDestination } from "@/data/device/role-destinations";
import type { CurrentUser } from "@/domain/records";
import type { AuthStage } from "./auth-form";

interface Entry {
  stage: AuthStage;
  /** A sign-in is in progress. */
  isSignInRunning: boolean;
  user: CurrentUser;
  isPending: boolean;
  /** An earlier request for the user has ended, even if it failed. */
  wasRequested: boolean;
  error: unknown;
  /** The device can identify the user without the server. */
  isKnownToDevice: boolean;
  /** Somebody has signed in on this device, and hasn't signed out since. */
  isSessionKept: boolean;
}

export type EntryFace = "not-served" | "home" | "splash" | "offline" | "stage";

/** What the entry shows: it leads known users home, and all others see the page that they are on. */
export function entryFace(entry: Entry): EntryFace {
  const { user, error, isSessionKept } = entry;
  const isUnreachable = isIdentityUnreachable(error);
  if (user.role && getPostAuthDestination(user) === "/") return "not-served";
  if (entry.isSignInRunning) return "stage";
  if (user.id && user.role && (!error || isUnreachable)) return "home";
  // A refetch must not interrupt a sign-in that has begun.
  if (entry.stage !== "intro") return "stage";
  if (entry.isPending) return entry.wasRequested && !isSessionKept ? "stage" : "splash";
  if (isUnreachable && entry.isKnownToDevice) return "splash";
  return isUnreachable && isSessionKept ? "offline" : "stage";
}
