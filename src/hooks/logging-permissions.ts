import { unwrap } from "@/domain/replies";
import { useMyPermissions } from "./account";
import type { ReadOptions } from "./core/read-options";
import { useMe } from "./me";

type Flag = "canLogExtraFood" | "canUseAiFoodLog" | "canSwapExercise";

/**
 * A permission that the coach can grant; without a coach everything is allowed. Until it is known, it is neither
 * allowed nor refused, so that links to the feature stay.
 */
function usePermission(flag: Flag, options?: ReadOptions) {
  const me = unwrap(useMe().data);
  const query = useMyPermissions(options);
  const reply = unwrap(query.data);
  const hasCoach = Boolean(reply ? reply.hasCoach : me?.hasCoach);
  const allowed = reply ? !hasCoach || Boolean(reply.permissions?.[flag]) : Boolean(me) && !hasCoach;
  const isRefused = reply !== null && !allowed;
  return { allowed, isRefused, hasCoach, isPending: query.isPending, isFetched: query.isFetched };
}

/** Whether the client may log food besides the coach's plan. Polled every minute while a screen needs it. */
export function useCanLogExtraFood() {
  const { allowed: canLogExtraFood, ...rest } = usePermission("canLogExtraFood", { refetchInterval: 60_000 });
  return { canLogExtraFood, ...rest };
}

export function useCanUseAiFoodLog() {
  const { allowed: canUseAiFoodLog, ...rest } = usePermission("canUseAiFoodLog");
  return { canUseAiFoodLog, ...rest };
}

/** Whether the client may replace a planned exercise by another. */
export function useCanSwapExercise() {
  const { allowed: canSwapExercise, hasCoach } = usePermission("canSwapExercise");
  return { canSwapExercise, hasCoach };
}
