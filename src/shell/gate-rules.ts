import type { CurrentUser } from "@/domain/records";

interface Identity {
  user: CurrentUser;
  /** The first fetch is in flight and nothing is cached. */
  isPending: boolean;
  /** The server can't be reached to identify the user. */
  isUnreachable: boolean;
  isFailed: boolean;
}

export type GateScreen = "splash" | "offline" | "move-data" | "shell" | "onboarding";

/** Which screen the gate shows. */
export function gateScreen({ user, isPending, isUnreachable, isFailed }: Identity): GateScreen {
  const isClient = user.role === "client";
  if (isPending) return "splash";
  if (isUnreachable && !isClient) return "offline";
  if (isFailed && !isUnreachable) return "splash";
  if (!isClient) return "splash";
  if (user.onboardingCompleted) return user.mustMoveToServer && !isUnreachable ? "move-data" : "shell";
  return isUnreachable ? "offline" : "onboarding";
}
