import { dateFormatFor } from "@/domain/formatters";
import type { Appointment } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { upcomingAppointments, useOwnAppointments } from "@/frame/page/next-appointment";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { MoreRow } from "../MoreRow";
import { MoreSection } from "../MoreSection";
import { RowDivider } from "../RowDivider";

const MOST = 5;
const DEFAULT_MINUTES = 60;
const MOMENT = {
  weekday: "short",
  day: "numeric",
  month: "short",
  hour: "2-digit",
  minute: "2-digit",
} as const;

function AppointmentRow({ appointment }: { appointment: Appointment }) {
  const { t, locale } = useI18n();
  const { scheduledAt, sessionType, status, duration } = appointment;
  const kind = t(`coach.calendar.sessionType.${sessionType || "online"}`);
  return (
    <MoreRow
      icon="ph-calendar-blank"
      title={dateFormatFor(locale, MOMENT).format(new Date(scheduledAt ?? Number.NaN))}
      subtitle={status === "pending" ? `${kind} · ${t("app.more.appointments.pending")}` : kind}
      value={t("app.logSheet.activity.minutes", { count: duration || DEFAULT_MINUTES })}
    />
  );
}

function Appointments() {
  const { t } = useI18n();
  const list = useOwnAppointments();
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ list });
  if (isFailed)
    return (
      <>
        <LoadFailed
          text={t("app.more.appointments.loadFailed")}
          onRetry={() => void retry()}
          retrying={isRetrying}
        />
        <RowDivider />
      </>
    );
  if (isUnknown) return <MoreRow icon="ph-calendar-blank" title={t("loading")} />;
  // Relative to when the list was fetched: a stale one still shows what was upcoming then.
  const upcoming = upcomingAppointments(asArray(list.data), list.dataUpdatedAt);
  if (upcoming.length === 0)
    return (
      <MoreRow
        icon="ph-calendar-blank"
        title={t("app.more.appointments.none")}
        subtitle={t("app.more.appointments.noneHint")}
      />
    );
  return upcoming
    .slice(0, MOST)
    .map((appointment) => <AppointmentRow key={appointment.id} appointment={appointment} />);
}

interface CoachSectionProps {
  coachName?: string | null;
  onLeave: () => void;
}

/** The next appointments with the coach, and the way to end the coaching. */
export function CoachSection({ coachName, onLeave }: CoachSectionProps) {
  const { t } = useI18n();
  return (
    <MoreSection title={t("app.more.leaveCoach.section")}>
      <Appointments />
      <MoreRow
        icon="ph-sign-out"
        title={t("app.more.leaveCoach.row")}
        value={coachName ?? undefined}
        onPress={onLeave}
        divider={false}
      />
    </MoreSection>
  );
}
