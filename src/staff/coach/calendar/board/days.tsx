import { View } from "react-native";
import { Text } from "@/ui/Text";
import { type AppointmentsByDay, type CalendarAppointment, dateKey } from "../appointments";
import { DayCell } from "./DayCell";

export interface DaysProps {
  /** Monday first. */
  weekdayNames: readonly string[];
  today: Date;
  selected: Date;
  onSelectDay: (day: Date) => void;
  appointments: AppointmentsByDay;
}

const NONE: readonly CalendarAppointment[] = [];

const WEEK = 7;

interface WeekProps extends Omit<DaysProps, "weekdayNames"> {
  days: readonly Date[];
  weekdayNames?: readonly string[];
  viewMonth?: Date;
}

/** Seven days side by side. */
function Week({ days, weekdayNames, viewMonth, today, selected, onSelectDay, appointments }: WeekProps) {
  return (
    <View className="flex-row gap-2">
      {days.map((day, index) => {
        const key = dateKey(day);
        return (
          <DayCell
            key={key}
            day={day}
            weekdayLabel={weekdayNames?.[index]}
            isToday={key === dateKey(today)}
            isSelected={key === dateKey(selected)}
            isMuted={viewMonth !== undefined && day.getMonth() !== viewMonth.getMonth()}
            appointments={appointments.get(key) ?? NONE}
            onPress={onSelectDay}
          />
        );
      })}
    </View>
  );
}

export const WeekStrip = ({ weekDays, ...days }: DaysProps & { weekDays: readonly Date[] }) => (
  <Week {...days} days={weekDays} />
);

interface MonthGridProps extends DaysProps {
  /** Whole weeks. */
  cells: readonly Date[];
  /** Its first day. */
  viewMonth: Date;
}

export function MonthGrid({ weekdayNames, cells, ...days }: MonthGridProps) {
  const weeks = Array.from({ length: cells.length / WEEK }, (_, index) =>
    cells.slice(index * WEEK, (index + 1) * WEEK),
  );
  return (
    <View className="gap-2">
      <View className="flex-row gap-2 pb-4">
        {cells.slice(0, WEEK).map((day, index) => (
          <Text key={day.getDay()} className="flex-1 text-center font-medium text-12 text-m-muted">
            {weekdayNames[index]}
          </Text>
        ))}
      </View>
      {weeks.map((week) => (
        <Week key={week[0]?.getTime()} {...days} days={week} />
      ))}
    </View>
  );
}
