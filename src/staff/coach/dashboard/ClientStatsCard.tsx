import { View } from "react-native";
import { numberFormatFor } from "@/domain/formatters";
import { enteredNumber, numberOrZero } from "@/domain/numbers";
import type { CoachDashboardStats } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Num } from "@/ui/Num";
import { Pressable } from "@/ui/Pressable";
import { DashboardCard } from "@/ui/staff/board/DashboardCard";
import { Text } from "@/ui/Text";

interface TrendLabelProps {
  /** In percent, up or down. */
  value: unknown;
  comparison: string;
}

function TrendLabel({ value, comparison }: TrendLabelProps) {
  const { locale } = useI18n();
  const trend = enteredNumber(value);
  if (trend === null) return null;
  const size = numberFormatFor(locale, { decimals: 10 }).format(Math.abs(trend));
  return (
    <Text className="text-12 text-m-muted">
      <Text
        tone="inherit"
        className={cn("font-semibold text-12", trend < 0 ? "text-danger" : "text-success-letters")}
      >
        {`${trend < 0 ? "↓" : "↑"} ${size}%`}
      </Text>
      {` ${comparison}`}
    </Text>
  );
}

interface ClientStatProps extends Omit<TrendLabelProps, "value"> {
  label: string;
  value: string;
  trend: unknown;
  isFirst?: boolean;
}

const ClientStat = ({ label, value, trend, comparison, isFirst = false }: ClientStatProps) => (
  <View className={cn("min-w-0 flex-1 gap-4", !isFirst && "border-border border-s ps-10")}>
    <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.75} className="text-12 text-m-muted">
      {label}
    </Text>
    <Num numberOfLines={1} adjustsFontSizeToFit className="font-bold text-28">
      {value}
    </Num>
    <TrendLabel value={trend} comparison={comparison} />
  </View>
);

interface ClientStatsCardProps {
  stats: CoachDashboardStats;
  onViewAll: () => void;
}

/** How many clients there are, and how they are doing. */
export function ClientStatsCard({ stats, onViewAll }: ClientStatsCardProps) {
  const { t, locale } = useI18n();
  const { totalPlayers, activeThisWeek, complianceRate } = stats;
  const figure = (value: unknown) => numberFormatFor(locale).format(numberOrZero(value));
  const lastMonth = t("coach.dashboard.comparedWithPrevious30Days");
  return (
    <DashboardCard
      title={t("coach.hero.clients")}
      action={
        <Pressable
          pressScale="none"
          hitSlop={{ top: 12, bottom: 12, left: 8, right: 8 }}
          accessibilityRole="link"
          onPress={onViewAll}
        >
          <Text tone="brand" className="font-semibold text-14">
            {t("staffDashboard.viewAll")}
          </Text>
        </Pressable>
      }
    >
      <View className="flex-row gap-10">
        <ClientStat
          isFirst
          label={t("dashboard.activeClients")}
          value={figure(totalPlayers?.value)}
          trend={totalPlayers?.trend}
          comparison={lastMonth}
        />
        <ClientStat
          label={t("coach.dashboard.activeThisWeek")}
          value={figure(activeThisWeek?.value)}
          trend={activeThisWeek?.percentage}
          comparison={t("coach.dashboard.comparedWithLastWeek")}
        />
        <ClientStat
          label={t("adminx.avgAdherence")}
          value={`${figure(complianceRate?.value)}%`}
          trend={complianceRate?.trend}
          comparison={lastMonth}
        />
      </View>
    </DashboardCard>
  );
}
