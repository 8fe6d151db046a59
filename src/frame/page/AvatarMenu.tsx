import { useI18n } from "@/i18n/provider";
import { isDeviceCalendarAvailable } from "@/platform/device-calendar";
import type { MenuItem } from "@/ui/menu/menu-item";
import { useDisclosure } from "@/ui/use-disclosure";
import { openRoute } from "../navigation";
import { useShellActions, useShellFacts } from "../shell-context";
import { AvatarDropMenu, badgeFor } from "./AvatarDropMenu";
import { NextAppointmentSheet } from "./NextAppointmentSheet";
import { useNextAppointment } from "./next-appointment";

/** The client's own picture, which opens their menu. */
export function AvatarMenu({ avatarSize }: { avatarSize?: number }) {
  const { t } = useI18n();
  const { hasCoach, coachUnreadCount } = useShellFacts();
  const { goTab } = useShellActions();
  const { session, coachName, isAddedToCalendar } = useNextAppointment({ enabled: hasCoach });
  const { isOpen: isAppointmentOpen, open: openAppointment, close: closeAppointment } = useDisclosure();

  // Without a calendar to add it to, the mark would never disappear.
  const isAppointmentNew = hasCoach && session !== null && !isAddedToCalendar && isDeviceCalendarAvailable();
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
        badge: isAppointmentNew ? "•" : undefined,
        onPress: () => openAppointment(true),
      });
  }

  return (
    <>
      <AvatarDropMenu
        avatarSize={avatarSize}
        items={items}
        hasNews={(hasCoach && coachUnreadCount > 0) || isAppointmentNew}
      />
      {session ? (
        <NextAppointmentSheet
          open={isAppointmentOpen}
          onClose={closeAppointment}
          session={session}
          coachName={coachName}
          isAddedToCalendar={isAddedToCalendar}
        />
      ) : null}
    </>
  );
}
