import { useFocusEffect } from "expo-router";
import { type ReactNode, useCallback, useState } from "react";
import { View } from "react-native";
import { dateFormatFor } from "@/domain/formatters";
import { NextAppointmentSheet } from "@/frame/page/NextAppointmentSheet";
import { useNextAppointment, useOwnAppointments } from "@/frame/page/next-appointment";
import { type PageVisit, useSettledItems } from "@/frame/page/use-page-visit";
import { hasBeenFetched } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";

const START = {
  weekday: "long",
  day: "numeric",
  month: "short",
  hour: "2-digit",
  minute: "2-digit",
} as const;
const DEFAULT_MINUTES = 60;

const CARD = "mb-12 flex-row items-center gap-12 p-14";

/** The card's content: the same lines with and without an appointment. */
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
          // Truncation would cut off the time, which comes last.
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
 * Whether the card keeps its place even without an appointment: if the list wasn't loaded at first, removing the card
 * would shift the page under a finger. It goes when the page loses the focus.
 */
function usePlaceKept(): boolean {
  const list = useOwnAppointments();
  const [isKept, setIsKept] = useState(!hasBeenFetched(list));
  useFocusEffect(useCallback(() => () => setIsKept(false), []));
  return isKept;
}

/** The next appointment with the coach; a tap shows its details. */
export function DayAppointmentCard({ visit }: { visit: PageVisit }) {
  const { t, locale } = useI18n();
  const isPlaceKept = usePlaceKept();
  // A card that is there anyway also shows an appointment further ahead.
  const within = isPlaceKept ? Number.POSITIVE_INFINITY : undefined;
  const { session, isUnread, isFailed, coachName, isAddedToCalendar } = useNextAppointment({ within });
  const { isOpen: open, open: show, close } = useDisclosure();
  const [arrived] = useSettledItems(session?.scheduledAt || isPlaceKept ? ["appointment"] : [], visit);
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
        accessibilityValue={spokenValue(...details, pending)}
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
