// Ready for use: no screen needs it yet.

import { useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { IconButton } from "@/ui/IconButton";
import { Num } from "@/ui/Num";
import { NotificationsInboxSheet } from "./NotificationsInboxSheet";
import { useUnreadNotificationCount } from "./use-unread-count";

const MINUTE_MS = 60_000;

/** Opens the inbox and shows how much of it is new. */
export function NotificationsBell({ size = 36, isStaff }: { size?: number; isStaff?: boolean }) {
  const { t } = useI18n();
  const [open, setOpen] = useState(false);
  const count = useUnreadNotificationCount({ refetchInterval: MINUTE_MS });
  return (
    <View>
      <IconButton
        n="ph-bell"
        s={18}
        size={size}
        accessibilityLabel={
          count > 0 ? t("notifications.inbox.titleWithCount", { count }) : t("notifications.inbox.title")
        }
        onPress={() => setOpen(true)}
      />
      {count > 0 ? (
        <View
          pointerEvents="none"
          className="absolute end-0 top-0 min-w-16 items-center rounded-full bg-m-error px-4"
        >
          <Num className="font-semibold text-10 text-white">{count > 9 ? "9+" : count}</Num>
        </View>
      ) : null}
      <NotificationsInboxSheet open={open} onClose={() => setOpen(false)} isStaff={isStaff} />
    </View>
  );
}
