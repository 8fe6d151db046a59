import { useIsFocused } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { View } from "react-native";
import { useCurrentUser } from "@/hooks/me";
import { useI18n } from "@/i18n/provider";
import { ALIGN_TO_START } from "@/platform/layout-direction";
import type { MenuItem } from "@/ui/menu/menu-item";
import { Text } from "@/ui/Text";
import { openRoute } from "../navigation";
import { NotificationsInboxSheet } from "../notifications/NotificationsInboxSheet";
import { useUnreadNotificationCount } from "../notifications/use-unread-count";
import { useShellActions, useShellFacts } from "../shell-context";
import { UserAvatarButton } from "../UserAvatarButton";
import type { Anchor } from "./drop-geometry";
import { HeaderDropSheet } from "./HeaderDropSheet";
import { NextAppointmentSheet } from "./NextAppointmentSheet";
import { useNextAppointment } from "./next-appointment";

const MINUTE_MS = 60_000;
/** The menu waits no longer for the avatar's place. */
const OPEN_AFTER_MS = 50;

const badgeFor = (count: number): string | undefined => {
  if (count <= 0) return undefined;
  return count > 9 ? "9+" : `${count}`;
};

function WhoIsHere() {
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

/** One's own picture, which opens the way to one's own things. */
export function AvatarMenu({ avatarSize }: { avatarSize?: number }) {
  const { t } = useI18n();
  const { hasCoach, coachUnreadCount } = useShellFacts();
  const { goTab } = useShellActions();
  // Every tab has such a menu; only the one in view asks for news.
  const unread = useUnreadNotificationCount({ refetchInterval: useIsFocused() && MINUTE_MS });
  const { session, coachName, isAddedToCalendar } = useNextAppointment({ enabled: hasCoach });
  const [isOpen, setIsOpen] = useState(false);
  const [anchor, setAnchor] = useState<Anchor | null>(null);
  const [sheet, setSheet] = useState<"notifications" | "appointment" | null>(null);

  const avatar = useRef<View>(null);
  const fallback = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(fallback.current), []);
  const open = () => {
    fallback.current = setTimeout(() => setIsOpen(true), OPEN_AFTER_MS);
    avatar.current?.measureInWindow((x, y, width, height) => {
      clearTimeout(fallback.current);
      setAnchor({ x, y, width, height });
      setIsOpen(true);
    });
  };

  const isAppointmentNew = hasCoach && session !== null && !isAddedToCalendar;
  const items: MenuItem[] = [
    {
      value: "profile",
      label: t("app.shell.profileTooltip"),
      icon: "ph-user-circle",
      onPress: () => openRoute("/more?view=settings"),
    },
  ];
  if (hasCoach) {
    items.push({
      value: "messages",
      label: t("app.shell.messagesTooltip"),
      icon: "ph-chat-circle-dots",
      badge: badgeFor(coachUnreadCount),
      onPress: () => goTab("messages"),
    });
    if (session)
      items.push({
        value: "appointment",
        label: t("mobile.nextAppointment.title"),
        icon: "ph-calendar-check",
        badge: isAddedToCalendar ? undefined : "•",
        onPress: () => setSheet("appointment"),
      });
  }
  items.push({
    value: "notifications",
    label: t("notifications.inbox.title"),
    icon: "ph-bell",
    badge: badgeFor(unread),
    onPress: () => setSheet("notifications"),
  });

  return (
    <>
      <View ref={avatar} collapsable={false}>
        <UserAvatarButton
          size={avatarSize}
          hasUnread={unread > 0 || (hasCoach && coachUnreadCount > 0) || isAppointmentNew}
          onPress={open}
        />
      </View>
      <HeaderDropSheet
        open={isOpen}
        onClose={() => setIsOpen(false)}
        header={<WhoIsHere />}
        items={items}
        anchor={anchor}
        closeLabel={t("common.close")}
      />
      <NotificationsInboxSheet open={sheet === "notifications"} onClose={() => setSheet(null)} />
      {session ? (
        <NextAppointmentSheet
          open={sheet === "appointment"}
          onClose={() => setSheet(null)}
          session={session}
          coachName={coachName}
          isAddedToCalendar={isAddedToCalendar}
        />
      ) : null}
    </>
  );
}
