import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";
import { buildWeekDayKeys, toIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { asArray } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import { useReadings } from "@/hooks/readings";
import { useCoachCalendar, useCompleteSession, useEditSession, useRescheduleSession } from "@/hooks/sessions";
import { useCoachAvailability } from "@/hooks/staff/coach-profile";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { onAppEvent } from "@/platform/events";
import type { DayKey } from "@/platform/today";
import { Skeleton } from "@/ui/forms/Skeleton";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { Pressable } from "@/ui/Pressable";
import { SHADOWS } from "@/ui/shadows";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { GLASS_CIRCLE_CLASSES } from "@/ui/staff/glass-classes";
import { Text } from "@/ui/Text";
import { useOpened } from "@/ui/use-opened";
import { AdminHeaderAction, useAdminFab } from "../../frame/screen-header";
import { AppointmentEditor } from "./AppointmentEditor";
import { appointmentsByDay, countWithin, dateKey, toAppointment } from "./appointments";
import { CoachCalendarBoard } from "./board/CoachCalendarBoard";
import { useCalendarPlace } from "./calendar-place";
import { CoachAvailabilityEditor } from "./hours/CoachAvailabilityEditor";
import { slotsByDay } from "./hours/working-hours";

/** When the screen or the app last came to the front. */
function useRenderedAt(): number {
  const isFocused = useIsFocused();
  const [renderedAt, setRenderedAt] = useState(now);
  useEffect(() => {
    const lookAgain = () => setRenderedAt(now());
    if (!isFocused) return;
    lookAgain();
    return onAppEvent("focus", lookAgain);
  }, [isFocused]);
  return renderedAt;
}

/** The coach's appointments, day by day. */
export function CoachCalendar() {
  const { t, locale } = useI18n();
  const coachId = useCurrentUser()?.id;
  const renderedAt = useRenderedAt();
  const place = useCalendarPlace();
  const calendar = useCoachCalendar(coachId);
  const availability = useCoachAvailability();
  const { failures, unread, isRetrying, retry } = useReadings({ calendar, availability });
  const appointments = asArray(calendar.data).map(toAppointment);
  const byDay = appointmentsByDay(appointments);
  const hours = unread.includes("availability") ? null : slotsByDay(asArray(availability.data));

  const edit = useEditSession();
  const reschedule = useRescheduleSession();
  const complete = useCompleteSession();
  const [isEditingHours, setIsEditingHours] = useState(false);
  const [cancelling, setCancelling] = useState<string | null>(null);
  /** What the dialog is open for; no id books a new appointment. */
  const [editing, setEditing] = useState<{ id: string | null; day: DayKey } | null>(null);
  const { shown: edited, opening } = useOpened(editing);

  useAdminFab({
    label: t("adminx.newAppointment"),
    hidden: !coachId,
    onPress: () => setEditing({ id: null, day: toIsoDate(place.selected) }),
  });
  const editHours = () => setIsEditingHours(true);

  const confirm = (id: string) =>
    void edit
      .mutateAsync({
        id,
        coachId: coachId ?? "",
        // A client who has cancelled meanwhile stays so.
        change: ({ status }) => (status === "pending" ? { status: "scheduled" } : null),
      })
      .catch(() => toast.error(t("coach.calendar.saveError")));
  const markCompleted = (id: string) =>
    void complete.mutateAsync(id).then(
      () => toast.success(t("coach.calendar.completed")),
      () => toast.error(t("coach.calendar.completeError")),
    );
  const cancel = (id: string) =>
    void reschedule.mutateAsync({ id, status: "cancelled" }).then(
      () => setCancelling((waiting) => (waiting === id ? null : waiting)),
      () => toast.error(t("coach.calendar.cancelError")),
    );
  const busyIds = [
    edit.isPending ? edit.variables.id : "",
    reschedule.isPending ? reschedule.variables.id : "",
    complete.isPending ? complete.variables : "",
  ];

  const isUnread = unread.includes("calendar");
  const count = countWithin(appointments, place.range.from, place.range.until);
  const summary = [
    t("adminx.appointmentsN", { n: count.all }),
    ...(count.pending > 0 ? [`${count.pending} ${t("adminx.pending")}`] : []),
  ].join(" · ");
  const meanwhile = failures.calendar ? (
    <LoadFailed
      text={t("app.more.appointments.loadFailed")}
      onRetry={() => void retry()}
      retrying={isRetrying}
    />
  ) : isUnread ? (
    <Skeleton height={96} />
  ) : undefined;
  const format = (options: Intl.DateTimeFormatOptions, day: Date) =>
    dateFormatFor(locale, options).format(day);

  return (
    <>
      <AdminHeaderAction>
        <IconButton
          n="ph-clock"
          size={42}
          className={GLASS_CIRCLE_CLASSES}
          iconClassName="text-m-text"
          style={SHADOWS.card}
          accessibilityLabel={t("coach.availability.editHours")}
          onPress={editHours}
        />
      </AdminHeaderAction>
      {hours && ![...hours.values()].some((slots) => slots.length > 0) ? (
        <SetHoursBanner onPress={editHours} />
      ) : null}
      <CoachCalendarBoard
        monthTitle={format(
          { month: "long", year: "numeric" },
          place.isMonthOpen ? place.viewMonth : place.selected,
        )}
        summary={failures.calendar ? "" : isUnread ? t("loading") : summary}
        isMonthOpen={place.isMonthOpen}
        onToggleMonth={place.toggleMonth}
        onToday={place.showToday}
        onPrev={place.showPrevious}
        onNext={place.showNext}
        today={place.today}
        selected={place.selected}
        onSelectDay={place.select}
        weekdayNames={WEEK_OF_NAMES.map((day) => format({ weekday: "narrow" }, day))}
        monthCells={place.monthCells}
        viewMonth={place.viewMonth}
        weekDays={place.weekDays}
        appointments={byDay}
        selectedList={byDay.get(dateKey(place.selected)) ?? []}
        dayTitle={format({ weekday: "long", day: "numeric", month: "long" }, place.selected)}
        meanwhile={meanwhile}
        onEdit={({ id, date }) => setEditing({ id, day: toIsoDate(date) })}
        onCancel={setCancelling}
        onComplete={markCompleted}
        onConfirm={confirm}
        renderedAt={renderedAt}
        busyIds={busyIds}
      />
      <DeleteConfirmModal
        open={cancelling !== null}
        onClose={() => setCancelling(null)}
        onConfirm={() => cancelling && cancel(cancelling)}
        pending={reschedule.isPending}
        title={t("coach.calendar.cancelTitle")}
        message={t("coach.calendar.cancelConfirm")}
        cancelLabel={t("common.close")}
        confirmLabel={t("coach.calendar.cancel")}
      />
      {edited && coachId ? (
        <AppointmentEditor
          key={opening}
          open={editing !== null}
          onClose={() => setEditing(null)}
          coachId={coachId}
          appointment={appointments.find(({ id }) => id === edited.id) ?? null}
          day={edited.day}
          hours={hours}
          onEditHours={editHours}
          onSaved={place.show}
        />
      ) : null}
      <CoachAvailabilityEditor open={isEditingHours} onClose={() => setIsEditingHours(false)} />
    </>
  );
}

/** Any seven days from Monday on. */
const WEEK_OF_NAMES = buildWeekDayKeys(new Date(2024, 0, 1));

function SetHoursBanner({ onPress }: { onPress: () => void }) {
  const { t } = useI18n();
  return (
    <Pressable
      onPress={onPress}
      className="min-h-52 flex-row items-center gap-10 rounded-card bg-m-primary/10 px-16"
    >
      <Icon n="ph-clock" s={20} className="text-brand-text" />
      <Text className="flex-1 font-semibold text-15">{t("mobile.coachMobile.setHours")}</Text>
      <Icon n="ph-caret-right" mirrorInRtl s={16} className="text-m-muted" />
    </Pressable>
  );
}
