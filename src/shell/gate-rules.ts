import type { CurrentUser } from "@/domain/records";

interface Identity {
  user: CurrentUser;
  /** The first reading is still under way and nothing is known from before. */
  isPending: boolean;
  /** The server can't say who this is. */
  isUnreachable: boolean;
  isFailed: boolean;
}

export type GateFace = "splash" | "offline" | "move-data" | "shell" | "onboarding";

/** What stands between a client and the tabs. */
export function gateFace({ user, isPending, isUnreachable, isFailed }: Identity): GateFace {
  const isClient = user.role === "client";
  if (isPending) return "splash";
  if (isUnreachable && !isClient) return "offline";
  if (isFailed && !isUnreachable) return "splash";
  if (!isClient) return "splash";
  if (user.onboardingCompleted) return user.mustMoveToServer && !isUnreachable ? "move-data" : "shell";
  return isUnreachable ? "offline" : "onboarding";
}
