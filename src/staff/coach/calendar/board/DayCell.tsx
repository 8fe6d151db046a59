import { View } from "react-native";
import { dateFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Num } from "@/ui/Num";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import type { CalendarAppointment } from "../appointments";
import { toneOf } from "./tones";

const MAX_DAY_MARKERS = 3;

interface DayMarkersProps {
  appointments: readonly CalendarAppointment[];
  /** For the selected day: its background may have the colour of a marker. */
  isRinged?: boolean;
}

/** A dot for each of the day's first appointments. Without any it keeps its height, so that all days line up. */
export function DayMarkers({ appointments, isRinged = false }: DayMarkersProps) {
  const isDark = useIsDark();
  return (
    <View className={cn("h-8 flex-row items-center", isRinged ? "gap-1" : "gap-3")}>
      {appointments.slice(0, MAX_DAY_MARKERS).map((appointment) => (
        <View
          key={appointment.id}
          testID="day-marker"
          className={cn("rounded-full", isRinged ? "size-8 border border-m-on-primary" : "size-6")}
          style={{ backgroundColor: toneOf(appointment, isDark).accent }}
        />
      ))}
    </View>
  );
}

interface DayCellProps {
  day: Date;
  weekdayLabel?: string;
  isToday: boolean;
  isSelected: boolean;
  /** It belongs to the month before or after. */
  isMuted?: boolean;
  appointments: readonly CalendarAppointment[];
  onPress: (day: Date) => void;
}

/** A day as a button. */
export function DayCell({
  day,
  weekdayLabel,
  isToday,
  isSelected,
  isMuted = false,
  appointments,
  onPress,
}: DayCellProps) {
  const { t, locale } = useI18n();
  const name = dateFormatFor(locale, { weekday: "long", day: "numeric", month: "long" }).format(day);
  const count = appointments.length;
  return (
    <Pressable
      pressScale="none"
      accessibilityLabel={count > 0 ? `${name}, ${t("adminx.appointmentsN", { n: count })}` : name}
      aria-selected={isSelected}
      onPress={() => onPress(day)}
      className={cn(
        "min-w-0 flex-1 items-center gap-4 rounded-12 py-8",
        isSelected ? "bg-m-primary" : isToday && "bg-m-primary/10",
      )}
    >
      {weekdayLabel ? (
        <Text
          tone="inherit"
          className={cn("font-medium text-12", isSelected ? "text-m-on-primary" : "text-m-muted")}
        >
          {weekdayLabel}
        </Text>
      ) : null}
      <Num
        tone="inherit"
        className={cn(
          "text-center font-semibold text-16",
          isSelected ? "text-m-on-primary" : isMuted ? "text-m-muted" : "text-m-text",
        )}
      >
        {day.getDate()}
      </Num>
      <DayMarkers appointments={appointments} isRinged={isSelected} />
    </Pressable>
  );
}
