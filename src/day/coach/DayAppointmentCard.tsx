import { useFocusEffect } from "expo-router";
import { type ReactNode, useCallback, useState } from "react";
import { View } from "react-native";
import { dateFormatFor } from "@/domain/formatters";
import { NextAppointmentSheet } from "@/frame/page/NextAppointmentSheet";
import { useNextAppointment, useOwnAppointments } from "@/frame/page/next-appointment";
import { type PageLook, useArrived } from "@/frame/page/use-look";
import { isRead } from "@/hooks/readings";
import { useI18n } from "@/i18n/provider";
import { alsoSaid } from "@/ui/also-said";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import { useOpening } from "@/ui/use-opening";

const START = {
  weekday: "long",
  day: "numeric",
  month: "short",
  hour: "2-digit",
  minute: "2-digit",
} as const;
const DEFAULT_MINUTES = 60;

const CARD = "mb-12 flex-row items-center gap-12 p-14";

/** What stands in the card: the same lines, whether there is an appointment or not. */
function Lines({ start, details, children }: { start: string; details: string; children?: ReactNode }) {
  const { t } = useI18n();
  return (
    <>
      <View className="size-40 items-center justify-center rounded-full bg-brand">
        <Icon n="ph-calendar-blank" s={20} className="text-on-brand" />
      </View>
      <View className="min-w-0 flex-1 gap-2">
        <Text variant="caption" tone="secondary">
          {t("mobile.dayAppointment.title")}
        </Text>
        <Text
          numberOfLines={1}
          // The hour stands last, and would be what is cut.
          adjustsFontSizeToFit
          minimumFontScale={0.75}
          className="font-bold text-15"
        >
          {start}
        </Text>
        <Text tone="secondary" numberOfLines={1} className="text-13">
          {details}
        </Text>
        {children}
      </View>
    </>
  );
}

/**
 * Whether the card has to stand, though there may be no appointment: on a first start nobody knows, and the page would
 * slip under a finger. Whoever comes back to the page finds it without.
 */
function usePlaceKept(): boolean {
  const list = useOwnAppointments();
  const [isKept, setIsKept] = useState(!isRead(list));
  useFocusEffect(useCallback(() => () => setIsKept(false), []));
  return isKept;
}

/** The next appointment with the coach; a tap shows its details. */
export function DayAppointmentCard({ look }: { look: PageLook }) {
  const { t, locale } = useI18n();
  const isPlaceKept = usePlaceKept();
  // Where the card stands anyway, it names one that is further away, too.
  const within = isPlaceKept ? Number.POSITIVE_INFINITY : undefined;
  const { session, isUnread, isFailed, coachName, isAddedToCalendar } = useNextAppointment({ within });
  const { isOpen: open, open: show, close } = useOpening();
  const [arrived] = useArrived(session?.scheduledAt || isPlaceKept ? ["appointment"] : [], look);
  if (!arrived) return null;
  if (!session?.scheduledAt)
    return (
      <Card className={CARD}>
        {isUnread ? (
          <Lines start="—" details={t(isFailed ? "app.more.appointments.loadFailed" : "loading")} />
        ) : (
          <Lines start={t("app.more.appointments.none")} details={t("app.more.appointments.noneHint")} />
        )}
      </Card>
    );

  const start = dateFormatFor(locale, START).format(new Date(session.scheduledAt));
  const title = t("mobile.dayAppointment.title");
  const details = [
    t(`coach.calendar.sessionType.${session.sessionType ?? "online"}`),
    `${session.duration || DEFAULT_MINUTES} ${t("plans.minutesUnit")}`,
    coachName && t("mobile.dayAppointment.withCoach", { name: coachName }),
  ];
  const pending = session.status === "pending" && t("mobile.dayAppointment.pending");
  return (
    <>
      <Card
        onPress={() => show(true)}
        accessibilityLabel={`${title} ${start}`}
        accessibilityValue={alsoSaid(...details, pending)}
        className={CARD}
      >
        <Lines start={start} details={details.filter(Boolean).join(" · ")}>
          {pending ? (
            <Text tone="brand" className="text-13">
              {pending}
            </Text>
          ) : null}
        </Lines>
        <Icon n="ph-caret-right" s={18} mirrorInRtl className="text-ink-3" />
      </Card>
      <NextAppointmentSheet
        open={open}
        onClose={close}
        session={session}
        coachName={coachName}
        isAddedToCalendar={isAddedToCalendar}
      />
    </>
  );
}
