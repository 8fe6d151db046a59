import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent } from "react";
import { subscribeToNotificationNavigation } from "../notifications/notification-navigation";

interface PageOverlay {
  open: boolean;
  /** Stays open, since it is sending or has something left to say. */
  stays?: boolean;
  onClose: () => void;
}

/** Closes an overlay when its page is left, or when a notification leads elsewhere. */
export function useClosesWithPage({ open, stays = false, onClose }: PageOverlay): void {
  const isFocused = useIsFocused();
  const close = useEffectEvent(() => {
    if (open && !stays) onClose();
  });
  useEffect(() => {
    if (!isFocused) close();
  }, [isFocused]);
  useEffect(() => subscribeToNotificationNavigation(() => close()), []);
}
