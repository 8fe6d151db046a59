import { useState } from "react";
import { View } from "react-native";
import { factsOnOneLine } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { cn } from "@/ui/cn";
import { Menu } from "@/ui/menu/Menu";
import type { MenuItem } from "@/ui/menu/menu-item";
import { Num } from "@/ui/Num";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Badge } from "@/ui/staff/Badge";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";
import { withAlpha } from "@/ui/theme/color-math";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import {
  type CalendarAppointment,
  canBeCancelled,
  canBeCompleted,
  sessionTypeLabel,
  statusLabel,
} from "../appointments";
import { toneOf } from "./tones";

const BADGES: Readonly<Record<string, "accent" | "accent2">> = {
  scheduled: "accent",
  confirmed: "accent",
  pending: "accent2",
};

export interface AppointmentActions {
  onEdit: (appointment: CalendarAppointment) => void;
  onCancel: (id: string) => void;
  onComplete: (id: string) => void;
  onConfirm: (id: string) => void;
  /** When the calendar was last looked at: what had begun by then can be completed. */
  renderedAt: number;
  /** Whether a change of this appointment is in flight. */
  isBusy: (id: string) => boolean;
}

interface AppointmentRowProps extends AppointmentActions {
  appointment: CalendarAppointment;
  isLast: boolean;
}

/** An appointment, and in its menu what can be done with it. */
export function AppointmentRow({ appointment, isLast, ...actions }: AppointmentRowProps) {
  const { t } = useI18n();
  const isDark = useIsDark();
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const { id, time, client, type, duration, status } = appointment;
  const tone = toneOf(appointment, isDark);
  const isBusy = actions.isBusy(id);
  const details = `${sessionTypeLabel(t, type)} · ${duration}${t("adminx.minShort")}`;
  const openMenu = () => setIsMenuOpen(true);

  const items: (MenuItem | false)[] = [
    status === "pending" && {
      value: "confirm",
      icon: "ph-calendar-check",
      label: t("mobile.coachMobile.confirmAppointment"),
      isIrreversible: true,
      onPress: () => actions.onConfirm(id),
    },
    canBeCompleted(appointment, actions.renderedAt) && {
      value: "complete",
      icon: "ph-check-circle",
      label: t("coach.calendar.markCompleted"),
      isIrreversible: true,
      onPress: () => actions.onComplete(id),
    },
    {
      value: "edit",
      icon: "ph-pencil-simple",
      label: t("edit"),
      onPress: () => actions.onEdit(appointment),
    },
    canBeCancelled(appointment) && {
      value: "cancel",
      icon: "ph-prohibit",
      label: t("coach.calendar.cancel"),
      destructive: true,
      onPress: () => actions.onCancel(id),
    },
  ];

  return (
    <>
      <Pressable
        accessibilityLabel={`${time} ${client}`}
        accessibilityValue={spokenValue(details, statusLabel(t, status))}
        aria-busy={isBusy}
        disabled={isBusy}
        onPress={openMenu}
        onLongPress={openMenu}
        className={cn("min-h-64 flex-row items-center gap-12 py-10", !isLast && "border-m-divider border-b")}
      >
        <View
          className="min-w-56 items-center rounded-10 px-8 py-8"
          style={{ backgroundColor: isDark ? withAlpha(tone.accent, 0.2) : tone.background }}
        >
          <Num tone="inherit" className="font-bold text-14" style={{ color: tone.color }}>
            {time}
          </Num>
        </View>
        <TextWithEnd
          className="gap-12"
          end={
            <Badge variant={BADGES[status]} className="self-center">
              {statusLabel(t, status)}
            </Badge>
          }
        >
          <Text numberOfLines={2} className="font-semibold text-15" style={{ textAlign: ALIGN_TO_START }}>
            {client}
          </Text>
          <Text numberOfLines={1} tone="secondary" className="text-13">
            {details}
          </Text>
        </TextWithEnd>
      </Pressable>
      <Menu
        open={isMenuOpen}
        onClose={() => setIsMenuOpen(false)}
        title={factsOnOneLine([time, client])}
        items={items.filter((item) => item !== false)}
      />
    </>
  );
}
