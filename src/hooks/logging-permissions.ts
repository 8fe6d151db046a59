import { unwrap } from "@/domain/replies";
import { useMyPermissions } from "./account";
import type { ReadOptions } from "./core/read-options";
import { useMe } from "./me";

type Flag = "canLogExtraFood" | "canUseAiFoodLog" | "canSwapExercise";

/**
 * What the coach allows. Without a coach everything is. While nothing is known yet, nothing is allowed, and nothing refused
 * either: a way there stays open until it is.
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

/** Whether the client may log food beside the coach's plan. Asked again each minute while a screen needs it. */
export function useCanLogExtraFood() {
  const { allowed: canLogExtraFood, ...rest } = usePermission("canLogExtraFood", { refetchInterval: 60_000 });
  return { canLogExtraFood, ...rest };
}

export function useCanUseAiFoodLog() {
  const { allowed: canUseAiFoodLog, ...rest } = usePermission("canUseAiFoodLog");
  return { canUseAiFoodLog, ...rest };
}

/** Whether the client may put another exercise in the place of a planned one. */
export function useCanSwapExercise() {
  const { allowed: canSwapExercise, hasCoach } = usePermission("canSwapExercise");
  return { canSwapExercise, hasCoach };
}
