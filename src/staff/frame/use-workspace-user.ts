import { useIsFocused } from "expo-router";
import { useEffect } from "react";
import { IDENTITY_QUERY_OPTIONS, isIdentityUnreachable } from "@/data/device/offline-session";
import {
  getPostAuthDestination,
  type StaffWorkspace,
  sessionMatchesAdminRole,
} from "@/data/device/role-destinations";
import type { CurrentUser } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { replaceRoute, routeForDestination } from "@/frame/navigation";
import { useIsDeviceReadyFor } from "@/frame/SessionClaim";
import { useLeaveWhenRefused } from "@/frame/use-leave-when-refused";
import { useMe } from "@/hooks/me";

/** The signed-in user, if they work in this workspace. Others are redirected to their own home. */
export function useWorkspaceUser(workspace: StaffWorkspace): CurrentUser | null {
  const { data, error, isPending } = useMe(IDENTITY_QUERY_OPTIONS);
  const user = unwrap(data);
  const isRefused = Boolean(error) && !isIdentityUnreachable(error);
  const isAtWork = !isRefused && sessionMatchesAdminRole(user, workspace);
  const isReady = useIsDeviceReadyFor(user?.id);

  useLeaveWhenRefused(isRefused);
  // Only the page in front can be replaced.
  const isStranger = useIsFocused() && !isPending && !isRefused && !isAtWork;
  const home = routeForDestination(getPostAuthDestination(user));
  useEffect(() => {
    if (isStranger) replaceRoute(home);
  }, [isStranger, home]);

  return isAtWork && isReady ? user : null;
}
