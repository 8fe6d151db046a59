import { AvatarDropMenu, badgeFor } from "@/frame/page/AvatarDropMenu";
import { useI18n } from "@/i18n/provider";
import type { MenuItem } from "@/ui/menu/menu-item";

export interface AdminAvatarMenuProps {
  onOpenProfile?: () => void;
  onOpenMessages?: () => void;
  messagesUnreadCount?: number;
}

/** The user's avatar, with a menu to settings, messages and notifications. */
export function AdminAvatarMenu({
  onOpenProfile,
  onOpenMessages,
  messagesUnreadCount = 0,
}: AdminAvatarMenuProps) {
  const { t } = useI18n();
  const items: MenuItem[] = [];
  if (onOpenProfile)
    items.push({
      value: "profile",
      label: t("app.shell.profileTooltip"),
      icon: "ph-user-circle",
      onPress: onOpenProfile,
    });
  if (onOpenMessages)
    items.push({
      value: "messages",
      label: t("app.shell.messagesTooltip"),
      icon: "ph-chat-circle-dots",
      badge: badgeFor(messagesUnreadCount),
      onPress: onOpenMessages,
    });
  return (
    <AvatarDropMenu items={items} hasNews={Boolean(onOpenMessages) && messagesUnreadCount > 0} isStaff />
  );
}
