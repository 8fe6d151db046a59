import { View } from "react-native";
import { dateFormatFor } from "@/domain/formatters";
import { NextAppointmentSheet } from "@/frame/page/NextAppointmentSheet";
import { useNextAppointment } from "@/frame/page/next-appointment";
import { type PageLook, useArrived } from "@/frame/page/use-look";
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

/** The next appointment with the coach; a tap shows its details. */
export function DayAppointmentCard({ look }: { look: PageLook }) {
  const { t, locale } = useI18n();
  const { session, coachName, isAddedToCalendar } = useNextAppointment();
  const { isOpen: open, open: show, close } = useOpening();
  const [arrived] = useArrived(session?.scheduledAt ? ["appointment"] : [], look);
  if (!session?.scheduledAt || !arrived) return null;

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
        className="mb-12 flex-row items-center gap-12 p-14"
      >
        <View className="size-40 items-center justify-center rounded-full bg-brand">
          <Icon n="ph-calendar-blank" s={20} className="text-on-brand" />
        </View>
        <View className="min-w-0 flex-1 gap-2">
          <Text variant="caption" tone="secondary">
            {title}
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
            {details.filter(Boolean).join(" · ")}
          </Text>
          {pending ? (
            <Text tone="brand" className="text-13">
              {pending}
            </Text>
          ) : null}
        </View>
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
