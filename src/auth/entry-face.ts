import { isIdentityUnreachable } from "@/data/device/offline-session";
import { getPostAuthDestination } from "@/data/device/role-destinations";
import type { CurrentUser } from "@/domain/records";
import type { AuthStage } from "./auth-form";

interface Entry {
  stage: AuthStage;
  /** Somebody is signing in at this moment. */
  isArriving: boolean;
  user: CurrentUser;
  isPending: boolean;
  /** The server has answered before, well or not. */
  isAsked: boolean;
  error: unknown;
  /** The device knows enough to go on without the server. */
  isKnownToDevice: boolean;
  /** Nobody has signed out here. */
  isSessionKept: boolean;
}

export type EntryFace = "not-served" | "home" | "splash" | "offline" | "stage";

/** What stands at the entry: somebody known goes home, everyone else finds the page that they are on. */
export function entryFace(entry: Entry): EntryFace {
  const { user, error, isSessionKept } = entry;
  const isUnreachable = isIdentityUnreachable(error);
  if (user.role && getPostAuthDestination(user) === "/") return "not-served";
  if (entry.isArriving) return "stage";
  if (user.id && user.role && (!error || isUnreachable)) return "home";
  // Whoever has begun to sign in isn't disturbed by a reading that is repeated.
  if (entry.stage !== "intro") return "stage";
  if (entry.isPending) return entry.isAsked && !isSessionKept ? "stage" : "splash";
  if (isUnreachable && entry.isKnownToDevice) return "splash";
  return isUnreachable && isSessionKept ? "offline" : "stage";
}
