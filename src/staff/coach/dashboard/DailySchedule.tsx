import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { fromIsoDate, shiftedDate } from "@/domain/dates";
import type { Appointment } from "@/domain/records";
import { buildDailySchedule } from "@/domain/staff/daily-schedule";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";
import { cn } from "@/ui/cn";
import { Pressable } from "@/ui/Pressable";
import { DashboardCard } from "@/ui/staff/board/DashboardCard";
import { Text } from "@/ui/Text";
import { ScheduleTimeline } from "./ScheduleTimeline";

const DAYS = [
  { label: "staffDashboard.today", nothing: "staffDashboard.noSessionsToday" },
  { label: "staffDashboard.tomorrow", nothing: "staffDashboard.noSessionsTomorrow" },
] as const;

interface DayTabsProps {
  shown: number;
  onChange: (offset: number) => void;
}

function DayTabs({ shown, onChange }: DayTabsProps) {
  const { t } = useI18n();
  return (
    <View accessibilityRole="tablist" className="flex-row gap-12">
      {DAYS.map(({ label }, offset) => (
        <Pressable
          key={label}
          pressScale="none"
          hitSlop={8}
          accessibilityRole="tab"
          aria-selected={shown === offset}
          onPress={() => onChange(offset)}
          className={cn("border-b-2 py-4", shown === offset ? "border-m-primary" : "border-transparent")}
        >
          <Text
            tone={shown === offset ? "primary" : "secondary"}
            className={cn("text-13", shown === offset ? "font-semibold" : "font-medium")}
          >
            {t(label)}
          </Text>
        </Pressable>
      ))}
    </View>
  );
}

interface DailyScheduleProps {
  sessions: readonly Appointment[];
  /** Placeholder for the appointments until they are loaded. */
  fallback?: ReactNode;
  onOpenCalendar: () => void;
}

/** The appointments of today or tomorrow. */
export function DailySchedule({ sessions, fallback, onOpenCalendar }: DailyScheduleProps) {
  const { t } = useI18n();
  const [offset, setOffset] = useState(0);
  const today = useToday();
  const layout = buildDailySchedule(sessions, shiftedDate(fromIsoDate(today), offset));
  return (
    <DashboardCard
      title={t("staffDashboard.dailySchedule")}
      action={<DayTabs shown={offset} onChange={setOffset} />}
    >
      {fallback ??
        (layout.blocks.length > 0 ? (
          <ScheduleTimeline layout={layout} isToday={offset === 0} onPress={onOpenCalendar} />
        ) : (
          <Text tone="secondary">{t(DAYS[offset]?.nothing ?? DAYS[0].nothing)}</Text>
        ))}
    </DashboardCard>
  );
}
