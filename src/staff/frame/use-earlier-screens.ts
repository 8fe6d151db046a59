import { router, useIsFocused } from "expo-router";
import { useEffect, useEffectEvent, useRef } from "react";
import { type AdminRouteParams, openAdminScreen } from "@/frame/navigation";
import { onBrowserBack } from "@/platform/browser-back";
import { useLeave } from "@/ui/leaving/leave-guard";
import { useAdminRouteParams } from "./route-params";

interface OpenedScreen {
  id: string;
  params?: AdminRouteParams;
}

/**
 * Lets the browser's Back lead through the workspace's screens, from the newest to the oldest. After a reload or a deep
 * link it leads to the `home` screen.
 */
export function useEarlierScreens(home: string, id: string): void {
  const params = useAdminRouteParams();
  const leave = useLeave();
  // The open screen is the last one.
  const screens = useRef<OpenedScreen[]>(router.canGoBack() ? [] : [{ id: home }]);
  useEffect(() => {
    if (screens.current.at(-1)?.id === id) screens.current.pop();
    screens.current.push({ id, params });
  });

  const goBack = useEffectEvent(() => {
    const earlier = screens.current.at(-2);
    if (!earlier) return false;
    leave(() => {
      screens.current.splice(-2);
      openAdminScreen(earlier.id, earlier.params);
    });
    return true;
  });
  const isFocused = useIsFocused();
  useEffect(() => (isFocused ? onBrowserBack(() => goBack()) : undefined), [isFocused]);
}
