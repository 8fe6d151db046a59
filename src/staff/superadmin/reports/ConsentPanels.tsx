import { View } from "react-native";
import { CONSENT_CATEGORIES } from "@/domain/consent";
import { roundTo } from "@/domain/numbers";
import type { ConsentAnalytics } from "@/domain/staff/console-reports";
import { formatShortDate } from "@/domain/staff/formats";
import { useI18n } from "@/i18n/provider";
import { BarChart } from "@/ui/charts/BarChart";
import { cn } from "@/ui/cn";
import { Panel } from "@/ui/staff/Panel";
import { ProgressRow } from "@/ui/staff/stats/ProgressRow";
import { Text } from "@/ui/Text";

/** In whole percent, 0 if `whole` is 0. */
export const percentOf = (part = 0, whole = 0): number => (whole > 0 ? roundTo((part / whole) * 100) : 0);

const inPercent = (value: number) => `${value}%`;

interface PanelProps {
  analytics: ConsentAnalytics;
}

export function PurposesPanel({ analytics, days }: PanelProps & { days: number }) {
  const { t } = useI18n();
  const { optIn, decidedIdentities } = analytics;
  return (
    <Panel title={t("consent.admin.optInTitle")}>
      <View className="gap-10">
        {CONSENT_CATEGORIES.map((category) =>
          category.required ? null : (
            <ProgressRow
              key={category.id}
              label={t(category.labelKey)}
              value={percentOf(optIn?.[category.id], decidedIdentities)}
              suffix="%"
              tint={category.id === "marketing" ? "accent2" : "accent"}
            />
          ),
        )}
      </View>
      <Text tone="secondary" className="text-13">
        {t("consent.admin.peopleHint", { days })}
      </Text>
    </Panel>
  );
}

export function TrendPanel({ analytics: { byDay = [] } }: PanelProps) {
  const { t, locale } = useI18n();
  const title = t("consent.admin.trend");
  return (
    <Panel title={title}>
      {byDay.length > 0 ? (
        <BarChart
          labels={byDay.map(({ day }) => formatShortDate(day, locale))}
          values={byDay.map(({ acceptAll, total }) => percentOf(acceptAll, total))}
          highlightIndex={byDay.length - 1}
          format={inPercent}
          accessibilityLabel={title}
        />
      ) : (
        <Text tone="secondary">{t("consent.admin.empty")}</Text>
      )}
    </Panel>
  );
}

interface LocaleTableRowProps {
  cells: readonly [string, string, string, string];
  isHeader?: boolean;
}

function LocaleTableRow({ cells: [first, ...others], isHeader = false }: LocaleTableRowProps) {
  const tone = isHeader ? "secondary" : "primary";
  return (
    <View className="flex-row border-m-divider border-b py-6">
      <Text
        tone={tone}
        numberOfLines={1}
        className={cn("min-w-0 flex-1 font-semibold text-13", !isHeader && "uppercase")}
      >
        {first}
      </Text>
      {others.map((cell, index) => (
        <View key={index} className="w-72 items-end">
          <Text tone={tone} numberOfLines={1} className={cn("text-13", isHeader && "font-semibold")}>
            {cell}
          </Text>
        </View>
      ))}
    </View>
  );
}

export function LanguagesPanel({ analytics: { byLocale = [] } }: PanelProps) {
  const { t } = useI18n();
  return (
    <Panel title={t("consent.admin.byLocale")}>
      <View>
        <LocaleTableRow
          isHeader
          cells={[
            t("consent.admin.localeColumn"),
            t("consent.admin.totalColumn"),
            t("consent.admin.analyticsColumn"),
            t("consent.admin.marketingColumn"),
          ]}
        />
        {/* The percentages are of the people with this language, not of all. */}
        {byLocale.map(({ locale, total, analytics, marketing }) => (
          <LocaleTableRow
            key={locale}
            cells={[
              locale,
              String(total),
              inPercent(percentOf(analytics, total)),
              inPercent(percentOf(marketing, total)),
            ]}
          />
        ))}
      </View>
    </Panel>
  );
}

const ShareLine = ({ label, percent, isFirst }: { label: string; percent: number; isFirst?: boolean }) => (
  <View
    className={cn(
      "flex-row items-center justify-between gap-8",
      isFirst && "border-m-divider border-t pt-10",
    )}
  >
    <Text tone="secondary" className="min-w-0 shrink text-14">
      {label}
    </Text>
    <Text className="font-semibold text-14">{inPercent(percent)}</Text>
  </View>
);

export function SourcesPanel({ analytics }: PanelProps) {
  const { t } = useI18n();
  const { bySource = [], decidedIdentities, rejectAll, partial } = analytics;
  return (
    <Panel title={t("consent.admin.bySource")}>
      <View className="gap-10">
        {bySource.map(({ source, count }) => (
          <ProgressRow
            key={source}
            label={source}
            value={percentOf(count, decidedIdentities)}
            suffix="%"
            tint="neutral"
          />
        ))}
        <ShareLine
          isFirst
          label={t("consent.admin.rejectAllRate")}
          percent={percentOf(rejectAll, decidedIdentities)}
        />
        <ShareLine label={t("consent.admin.partial")} percent={percentOf(partial, decidedIdentities)} />
        <Text tone="secondary" className="text-12">
          {t("consent.admin.marketingAudienceHint")}
        </Text>
      </View>
    </Panel>
  );
}
