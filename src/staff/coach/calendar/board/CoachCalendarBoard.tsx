import type { ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Paper } from "@/ui/Paper";
import { AdminEmptyState } from "@/ui/staff/AdminEmptyState";
import { Badge } from "@/ui/staff/Badge";
import { Panel } from "@/ui/staff/Panel";
import { Text } from "@/ui/Text";
import { sessionTones } from "@/ui/theme/palettes";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { type CalendarAppointment, SESSION_TYPES, sessionTypeLabel } from "../appointments";
import { type AppointmentActions, AppointmentRow } from "./AppointmentRow";
import { type DaysProps, MonthGrid, WeekStrip } from "./days";
import { PeriodHeader } from "./PeriodHeader";
import { PeriodSwipe } from "./PeriodSwipe";

interface CoachCalendarBoardProps extends DaysProps, AppointmentActions {
  monthTitle: string;
  /** The number of appointments in view; hidden if empty. */
  summary: string;
  /** The grid of a month in place of the strip of a week. */
  isMonthOpen: boolean;
  onToggleMonth: () => void;
  onToday: () => void;
  onPrev: () => void;
  onNext: () => void;
  weekDays: readonly Date[];
  monthCells: readonly Date[];
  viewMonth: Date;
  dayTitle: string;
  selectedList: readonly CalendarAppointment[];
  /** Placeholder for the day's appointments until they are loaded. */
  fallback?: ReactNode;
}

/** A week or a month to choose a day in, and the appointments of that day. */
export function CoachCalendarBoard({
  monthTitle,
  summary,
  isMonthOpen,
  onToggleMonth,
  onToday,
  onPrev,
  onNext,
  weekDays,
  monthCells,
  viewMonth,
  dayTitle,
  selectedList,
  fallback,
  weekdayNames,
  today,
  selected,
  onSelectDay,
  appointments,
  ...actions
}: CoachCalendarBoardProps) {
  const days = { weekdayNames, today, selected, onSelectDay, appointments };
  return (
    <>
      <Paper className="gap-12 p-12">
        <PeriodHeader
          monthTitle={monthTitle}
          isMonthOpen={isMonthOpen}
          onToggleMonth={onToggleMonth}
          onToday={onToday}
          onPrev={onPrev}
          onNext={onNext}
        />
        <PeriodSwipe onPrev={onPrev} onNext={onNext}>
          {isMonthOpen ? (
            <MonthGrid {...days} cells={monthCells} viewMonth={viewMonth} />
          ) : (
            <WeekStrip {...days} weekDays={weekDays} />
          )}
        </PeriodSwipe>
        {summary ? (
          <Text tone="secondary" className="px-4 text-13">
            {summary}
          </Text>
        ) : null}
      </Paper>
      <Panel
        title={dayTitle}
        action={!fallback && selectedList.length > 0 && <Badge>{String(selectedList.length)}</Badge>}
      >
        {fallback ?? <DayList {...actions} appointments={selectedList} />}
      </Panel>
      {isMonthOpen ? <TypeLegend /> : null}
    </>
  );
}

function DayList({
  appointments,
  ...actions
}: AppointmentActions & { appointments: readonly CalendarAppointment[] }) {
  const { t } = useI18n();
  if (appointments.length === 0)
    return <AdminEmptyState icon="ph-calendar-blank" title={t("adminx.noAppointmentsDay")} />;
  return (
    <View>
      {appointments.map((appointment, index) => (
        <AppointmentRow
          key={appointment.id}
          {...actions}
          appointment={appointment}
          isLast={index === appointments.length - 1}
        />
      ))}
    </View>
  );
}

/** What the colours of the markers mean. */
function TypeLegend() {
  const { t } = useI18n();
  const tones = sessionTones(useIsDark());
  return (
    <View className="flex-row flex-wrap gap-x-16 gap-y-8 px-4">
      {SESSION_TYPES.map((type) => (
        <View key={type} className="flex-row items-center gap-6">
          <View className="size-8 rounded-full" style={{ backgroundColor: tones[type].accent }} />
          <Text tone="secondary" className="text-13">
            {sessionTypeLabel(t, type)}
          </Text>
        </View>
      ))}
    </View>
  );
}
