import { useState } from "react";
import { View } from "react-native";
import { statsPayload } from "@/domain/replies";
import type { ConsentAnalytics } from "@/domain/staff/console-reports";
import { useQueryStatus } from "@/hooks/query-status";
import { useSaConsent } from "@/hooks/staff/superadmin";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { PageHeader } from "@/ui/staff/PageHeader";
import { Panel } from "@/ui/staff/Panel";
import { Segmented } from "@/ui/staff/Segmented";
import { KpiCard } from "@/ui/staff/stats/KpiCard";
import { Text } from "@/ui/Text";
import { LanguagesPanel, PurposesPanel, percentOf, SourcesPanel, TrendPanel } from "./ConsentPanels";

const RANGES = [30, 90, 365] as const;
/** Below this share of consent, statistics on use cover only a minority. */
const ENOUGH_PERCENT = 60;

interface NoticeProps {
  icon: IconName;
  text: string;
  className: string;
}

const Notice = ({ icon, text, className }: NoticeProps) => (
  <View className={cn("flex-row gap-10 rounded-12 p-14", className)}>
    <Icon n={icon} s={18} className="text-m-text" />
    <Text className="min-w-0 flex-1 text-13">{text}</Text>
  </View>
);

function KeyFigures({ analytics }: { analytics: ConsentAnalytics }) {
  const { t } = useI18n();
  const { decidedIdentities: people = 0, acceptAll, totalDecisions = 0, marketingAudience = 0 } = analytics;
  const cards = [
    <KpiCard
      key="decisions"
      icon="ph-check-square"
      label={t("consent.admin.decisions")}
      value={totalDecisions}
    />,
    <KpiCard
      key="people"
      icon="ph-users-three"
      label={t("consent.admin.people")}
      value={people}
      tint="neutral"
    />,
    <KpiCard
      key="all"
      icon="ph-thumbs-up"
      label={t("consent.admin.acceptAllRate")}
      value={`${percentOf(acceptAll, people)}%`}
    />,
    <KpiCard
      key="marketing"
      icon="ph-megaphone"
      label={t("consent.admin.marketingAudience")}
      value={marketingAudience}
      tint="accent2"
    />,
  ];
  return (
    <View className="flex-row flex-wrap justify-between gap-y-12">
      {cards.map((card) => (
        <View key={card.key} className="w-[48.5%]">
          {card}
        </View>
      ))}
    </View>
  );
}

function Figures({ analytics, days }: { analytics: ConsentAnalytics; days: number }) {
  const { t } = useI18n();
  const { decidedIdentities: people = 0, optIn, staleVersion } = analytics;
  const percent = percentOf(optIn?.analytics, people);
  return (
    <>
      {people === 0 ? (
        <Panel>
          <Text tone="secondary">{t("consent.admin.empty")}</Text>
        </Panel>
      ) : null}
      <KeyFigures analytics={analytics} />
      {people > 0 && percent < ENOUGH_PERCENT ? (
        <Notice
          icon="ph-warning"
          text={t("consent.admin.analyticsWarning", { percent })}
          className="bg-m-error/15"
        />
      ) : null}
      {staleVersion ? (
        <Notice
          icon="ph-info"
          text={t("consent.admin.staleVersion", { count: staleVersion })}
          className="bg-m-action"
        />
      ) : null}
      <PurposesPanel analytics={analytics} days={days} />
      <TrendPanel analytics={analytics} />
      <LanguagesPanel analytics={analytics} />
      <SourcesPanel analytics={analytics} />
    </>
  );
}

/** The purposes for which people have agreed to the use of their data. */
export function SaConsent() {
  const { t } = useI18n();
  const [days, setDays] = useState<(typeof RANGES)[number]>(30);
  const summary = useSaConsent({ days });
  const { isUnknown, isFailed, isRetrying, retry } = useQueryStatus({ summary });
  const figures = () => {
    if (isFailed)
      return (
        <LoadFailed text={t("common.figuresFailed")} onRetry={() => void retry()} retrying={isRetrying} />
      );
    if (isUnknown) return <AdminScreenFallback />;
    return <Figures analytics={statsPayload(summary.data)} days={days} />;
  };
  return (
    <>
      <PageHeader
        subtitle={t("consent.admin.subtitle")}
        action={
          <Segmented
            value={days}
            onValueChange={setDays}
            options={RANGES.map((range) => ({
              value: range,
              label: t("consent.admin.rangeDays", { days: range }),
            }))}
          />
        }
      />
      {figures()}
    </>
  );
}
