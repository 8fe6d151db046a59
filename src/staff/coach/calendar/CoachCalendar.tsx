import { useIsFocused } from "expo-router";
import { useEffect, useMemo, useState } from "react";
import { toIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import type { Appointment } from "@/domain/records";
import { asArray, type Reply } from "@/domain/replies";
import { useCoachCalendar } from "@/hooks/appointments";
import { useCurrentUser } from "@/hooks/me";
import { useQueryStatus } from "@/hooks/query-status";
import { useCoachAvailability } from "@/hooks/staff/coach-profile";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { onAppEvent } from "@/platform/events";
import type { DayKey } from "@/platform/today";
import { Skeleton } from "@/ui/forms/Skeleton";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { LoadFailed } from "@/ui/LoadFailed";
import { Pressable } from "@/ui/Pressable";
import { SHADOWS } from "@/ui/shadows";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { GLASS_CIRCLE_CLASSES } from "@/ui/staff/glass-classes";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { AdminHeaderAction, useAdminFab } from "../../frame/screen-header";
import { AppointmentEditor } from "./AppointmentEditor";
import {
  appointmentsByDay,
  type CalendarAppointment,
  countWithin,
  dateKey,
  toAppointment,
} from "./appointments";
import { CoachCalendarBoard } from "./board/CoachCalendarBoard";
import { CoachAvailabilityEditor } from "./hours/CoachAvailabilityEditor";
import { slotsByDay } from "./hours/working-hours";
import { useAppointmentActions } from "./use-appointment-actions";
import { useCalendarPlace } from "./use-calendar-place";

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

function sorted(reply: Reply<Appointment[]>) {
  const appointments = asArray(reply).map(toAppointment);
  return { appointments, byDay: appointmentsByDay(appointments) };
}

interface Editing {
  /** Null for a new appointment. */
  appointment: CalendarAppointment | null;
  day: DayKey;
}

/** The coach's appointments, day by day. */
export function CoachCalendar() {
  const { t, locale } = useI18n();
  const coachId = useCurrentUser()?.id;
  const renderedAt = useRenderedAt();
  const place = useCalendarPlace();
  const calendar = useCoachCalendar(coachId);
  const availability = useCoachAvailability();
  const { failures, unread, isRetrying, retry } = useQueryStatus({ calendar, availability });
  // Memoised, so that a tap doesn't sort the whole list again.
  const { appointments, byDay } = useMemo(() => sorted(calendar.data), [calendar.data]);
  const hours = unread.includes("availability") ? null : slotsByDay(asArray(availability.data));

  const { confirm, markCompleted, cancel, isCancelling, isBusy } = useAppointmentActions(coachId);
  const { opened: cancelledId, open: askToCancel, close: closeQuestion } = useDisclosure<string>();
  const { isOpen: isEditingHours, open: showHours, close: closeHours } = useDisclosure();
  const { opened: editing, open: openEditor, close: closeEditor } = useDisclosure<Editing>();
  const { shown: edited, opening } = useRetainedValue(editing);

  useAdminFab({
    label: t("adminx.newAppointment"),
    hidden: !coachId,
    onPress: () => openEditor({ appointment: null, day: toIsoDate(place.selected) }),
  });
  const editHours = () => showHours(true);

  const isUnloaded = unread.includes("calendar");
  const count = countWithin(appointments, place.range.from, place.range.until);
  const summary = [
    t("adminx.appointmentsN", { n: count.all }),
    ...(count.pending > 0 ? [`${count.pending} ${t("adminx.pending")}`] : []),
  ].join(" · ");
  const fallback = failures.calendar ? (
    <LoadFailed
      text={t("app.more.appointments.loadFailed")}
      onRetry={() => void retry()}
      retrying={isRetrying}
    />
  ) : isUnloaded ? (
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
        summary={failures.calendar ? "" : isUnloaded ? t("loading") : summary}
        isMonthOpen={place.isMonthOpen}
        onToggleMonth={place.toggleMonth}
        onToday={place.showToday}
        onPrev={place.showPrevious}
        onNext={place.showNext}
        today={place.today}
        selected={place.selected}
        onSelectDay={place.select}
        weekdayNames={place.weekDays.map((day) => format({ weekday: "narrow" }, day))}
        monthCells={place.monthCells}
        viewMonth={place.viewMonth}
        weekDays={place.weekDays}
        appointments={byDay}
        selectedList={byDay.get(dateKey(place.selected)) ?? []}
        dayTitle={format({ weekday: "long", day: "numeric", month: "long" }, place.selected)}
        fallback={fallback}
        onEdit={(appointment) => openEditor({ appointment, day: toIsoDate(appointment.date) })}
        onCancel={askToCancel}
        onComplete={markCompleted}
        onConfirm={confirm}
        renderedAt={renderedAt}
        isBusy={isBusy}
      />
      <DeleteConfirmModal
        open={cancelledId !== null}
        onClose={closeQuestion}
        onConfirm={() => cancelledId && cancel(cancelledId, closeQuestion)}
        pending={isCancelling}
        title={t("coach.calendar.cancelTitle")}
        message={t("coach.calendar.cancelConfirm")}
        cancelLabel={t("common.close")}
        confirmLabel={t("coach.calendar.cancel")}
      />
      {edited && coachId ? (
        <AppointmentEditor
          key={opening}
          open={editing !== null}
          onClose={closeEditor}
          coachId={coachId}
          appointment={appointments.find(({ id }) => id === edited.appointment?.id) ?? edited.appointment}
          day={edited.day}
          hours={hours}
          onEditHours={editHours}
          // Not if the editor has been closed meanwhile: another day may be selected by now.
          onSaved={(day) => closeEditor() && place.show(day)}
        />
      ) : null}
      <CoachAvailabilityEditor open={isEditingHours} onClose={closeHours} />
    </>
  );
}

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
