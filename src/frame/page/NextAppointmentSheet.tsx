import { useState } from "react";
import { View } from "react-native";
import { dateFormatFor } from "@/domain/formatters";
import type { Appointment } from "@/domain/records";
import { useRememberCalendarAddedSession } from "@/hooks/calendar-sessions";
import { useI18n } from "@/i18n/provider";
import { addEventToDeviceCalendar, isDeviceCalendarAvailable } from "@/platform/device-calendar";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { useShellActions } from "../shell-context";
import { useClosesWithPage } from "./use-closes-with-page";

const DAY = { weekday: "long", day: "numeric", month: "long" } as const;
const TIME = { hour: "2-digit", minute: "2-digit" } as const;
const DEFAULT_MINUTES = 60;
const MINUTE_MS = 60_000;

export interface NextAppointmentSheetProps {
  open: boolean;
  onClose: () => void;
  session: Appointment | null;
  coachName: string;
  isAddedToCalendar?: boolean;
}

function Detail({ icon, children }: { icon: IconName; children: string }) {
  return (
    <View className="flex-row items-center gap-12">
      <View className="size-36 items-center justify-center rounded-full bg-m-action">
        <Icon n={icon} s={18} />
      </View>
      <Text numberOfLines={2} className="flex-1 font-medium text-15">
        {children}
      </Text>
    </View>
  );
}

/** Time and kind of the next appointment, with buttons to write to the coach and to add it to the phone's calendar. */
export function NextAppointmentSheet({
  open,
  onClose,
  session,
  coachName,
  isAddedToCalendar = false,
}: NextAppointmentSheetProps) {
  const { t, locale } = useI18n();
  const { goTab } = useShellActions();
  const remember = useRememberCalendarAddedSession();
  const [isAdding, setIsAdding] = useState(false);
  useClosesWithPage({ open, onClose });
  if (!session?.scheduledAt) return null;

  const minutes = session.duration || DEFAULT_MINUTES;
  const startDate = new Date(session.scheduledAt);
  const endDate = new Date(startDate.getTime() + minutes * MINUTE_MS);
  const time = dateFormatFor(locale, TIME);
  const period = `${time.format(startDate)} – ${time.format(endDate)}`;
  const type = session.sessionType ?? "online";
  const kind = `${t(`coach.calendar.sessionType.${type}`)} · ${t("mobile.nextAppointment.minutes", { count: minutes })}`;

  const hasCalendar = isDeviceCalendarAvailable();

  const addToCalendar = async () => {
    setIsAdding(true);
    const title = coachName ? `Korvane · ${coachName}` : "Korvane";
    const outcome = await addEventToDeviceCalendar({ title, startDate, endDate, notes: kind });
    setIsAdding(false);
    if (outcome === "error") toast.error(t("mobile.nextAppointment.calendarError"));
    if (outcome !== "saved") return;
    remember.mutate(session);
    onClose();
    toast.success(t("mobile.nextAppointment.added"));
  };
  const messageCoach = () => {
    onClose();
    goTab("messages");
  };

  return (
    <Sheet open={open} onClose={onClose}>
      <SheetHead title={t("mobile.nextAppointment.title")} onClose={onClose} />
      <View className="gap-12 py-8">
        <Detail icon="ph-calendar-blank">{dateFormatFor(locale, DAY).format(startDate)}</Detail>
        <Detail icon="ph-clock">{period}</Detail>
        <Detail icon={type === "in_person" ? "ph-map-pin" : "ph-wifi-high"}>{kind}</Detail>
        {coachName ? (
          <Detail icon="ph-user">{t("mobile.nextAppointment.withCoach", { name: coachName })}</Detail>
        ) : null}
        {session.status === "pending" ? (
          <Text tone="brand" className="font-semibold text-13">
            {t("mobile.dayAppointment.pending")}
          </Text>
        ) : null}
      </View>
      <View className="flex-row gap-10 pt-12 pb-16">
        <Button
          variant="outlined"
          size="large"
          className="flex-1 px-0"
          startIcon={<Icon n="ph-chat-circle-dots" s={22} className="text-brand-text" />}
          accessibilityLabel={t("mobile.nextAppointment.messageCoach")}
          onPress={messageCoach}
        >
          {hasCalendar ? null : t("mobile.nextAppointment.messageCoach")}
        </Button>
        {hasCalendar ? (
          <Button
            variant={isAddedToCalendar ? "outlined" : "contained"}
            size="large"
            className="flex-[3] px-8"
            startIcon={isAddedToCalendar ? "ph-check" : "ph-calendar-check"}
            loading={isAdding}
            onPress={() => void addToCalendar()}
          >
            {t(isAddedToCalendar ? "mobile.nextAppointment.added" : "mobile.nextAppointment.addToCalendar")}
          </Button>
        ) : null}
      </View>
    </Sheet>
  );
}
