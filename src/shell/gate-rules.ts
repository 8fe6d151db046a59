import type { CurrentUser } from "@/domain/records";

interface Identity {
  user: CurrentUser;
  /** The first fetch is in flight and nothing is cached. */
  isPending: boolean;
  /** The server can't be reached to identify the user. */
  isUnreachable: boolean;
  isFailed: boolean;
}

export type GateFace = "splash" | "offline" | "move-data" | "shell" | "onboarding";

/** Which screen the gate shows. */
export function gateFace({ user, isPending, isUnreachable, isFailed }: Identity): GateFace {
  const isClient = user.role === "client";
  if (isPending) return "splash";
  if (isUnreachable && !isClient) return "offline";
  if (isFailed && !isUnreachable) return "splash";
  if (!isClient) return "splash";
  if (user.onboardingCompleted) return user.mustMoveToServer && !isUnreachable ? "move-data" : "shell";
  return isUnreachable ? "offline" : "onboarding";
}
