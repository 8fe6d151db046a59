import { useEffect, useRef, useState } from "react";
import { View } from "react-native";
import { useCurrentUser } from "@/hooks/me";
import { useI18n } from "@/i18n/provider";
import { type Place, placeOnScreen } from "@/platform/screen/place-on-screen";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import type { MenuItem } from "@/ui/menu/menu-item";
import { Text } from "@/ui/Text";
import { NotificationsInboxSheet } from "../notifications/NotificationsInboxSheet";
import { useUnreadNotificationCount } from "../notifications/use-unread-count";
import { UserAvatarButton } from "../UserAvatarButton";
import { HeaderDropSheet } from "./HeaderDropSheet";
import { useClosesWithPage } from "./use-closes-with-page";

/** Timeout for measuring the avatar, after which the menu opens anyway. */
const OPEN_AFTER_MS = 50;

export const badgeFor = (count: number): string | undefined => {
  if (count <= 0) return undefined;
  return count > 9 ? "9+" : `${count}`;
};

function NameAndEmail() {
  const me = useCurrentUser();
  return (
    <>
      <Text numberOfLines={1} className="font-bold text-16">
        {me?.name || me?.email || ""}
      </Text>
      {me?.email ? (
        <Text
          tone="secondary"
          numberOfLines={1}
          className="text-12"
          style={{ writingDirection: "ltr", textAlign: ALIGN_TO_START }}
        >
          {me.email}
        </Text>
      ) : null}
    </>
  );
}

interface AvatarDropMenuProps {
  /** The inbox is added as the last item. */
  items: readonly MenuItem[];
  /** There is something new besides notifications. */
  hasNews: boolean;
  avatarSize?: number;
  isStaff?: boolean;
}

/** The user's own picture, and the menu that grows out of it. */
export function AvatarDropMenu({ items, hasNews, avatarSize, isStaff }: AvatarDropMenuProps) {
  const { t } = useI18n();
  const unread = useUnreadNotificationCount();
  const [isOpen, setIsOpen] = useState(false);
  const [isInboxOpen, setIsInboxOpen] = useState(false);
  const [anchor, setAnchor] = useState<Place | null>(null);
  const close = () => setIsOpen(false);
  useClosesWithPage({ open: isOpen, onClose: close });

  const avatar = useRef<View>(null);
  const fallback = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(fallback.current), []);
  const open = () => {
    fallback.current = setTimeout(() => setIsOpen(true), OPEN_AFTER_MS);
    placeOnScreen(avatar.current, (place) => {
      clearTimeout(fallback.current);
      setAnchor(place);
      setIsOpen(true);
    });
  };

  const inbox: MenuItem = {
    value: "notifications",
    label: t("notifications.inbox.title"),
    icon: "ph-bell",
    badge: badgeFor(unread),
    onPress: () => setIsInboxOpen(true),
  };
  return (
    <>
      <View ref={avatar} collapsable={false}>
        <UserAvatarButton size={avatarSize} hasUnread={unread > 0 || hasNews} onPress={open} />
      </View>
      <HeaderDropSheet
        open={isOpen}
        onClose={close}
        header={<NameAndEmail />}
        items={[...items, inbox]}
        anchor={anchor}
        closeLabel={t("common.close")}
      />
      <NotificationsInboxSheet open={isInboxOpen} onClose={() => setIsInboxOpen(false)} isStaff={isStaff} />
    </>
  );
}
