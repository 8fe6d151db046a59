import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useState } from "react";
import { subscribeToNotificationNavigation } from "@/frame/notifications/notification-navigation";

/**
 * Which of its own sheets a tab shows. Like the shell's they go with the tab, and before a tapped notification: else
 * they would cover what it opens.
 */
export function useTabSheet<Key extends string>() {
  const [sheet, show] = useState<Key | null>(null);
  useFocusEffect(useCallback(() => () => show(null), []));
  useEffect(() => subscribeToNotificationNavigation(() => show(null)), []);
  return { sheet, show, close: () => show(null) };
}
