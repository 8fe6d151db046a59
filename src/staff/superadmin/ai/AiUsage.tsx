import { View } from "react-native";
import { roundTo } from "@/domain/numbers";
import { statsPayload } from "@/domain/replies";
import type { AiContextUsage } from "@/domain/staff/ai-context";
import { useRecognitionStatus, useSaAiContextUsage } from "@/hooks/staff/food-recognition";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { Paper } from "@/ui/Paper";
import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";
import { SettingsCard } from "@/ui/staff/SettingsCard";
import { StatCard } from "@/ui/staff/stats/StatCard";
import { StatGrid } from "@/ui/staff/stats/StatGrid";
import { Text } from "@/ui/Text";

const DOLLARS = new Intl.NumberFormat("en-US", { style: "currency", currency: "USD" });
const dollars = (amount: number | undefined): string => `\u2066${DOLLARS.format(amount ?? 0)}\u2069`;
const percent = (share: number | undefined): string => `${roundTo((share ?? 0) * 100)}%`;

/** How much of the month's cap is spent. */
function SpendCap({ usage }: { usage: AiContextUsage }) {
  const { t } = useI18n();
  const { spendCapEnabled, spendCapReached, spendCapUsd, spendCapUsedRatio, totalCostThisMonth } = usage;
  if (!spendCapEnabled) return null;
  const cap = dollars(spendCapUsd);
  if (spendCapReached)
    return (
      <View role="alert" className="rounded-16 bg-m-error/10 p-16">
        <Text tone="inherit" className="font-semibold text-14 text-m-error">
          {t("sa.aiContext.spendCapReachedBanner", { cap })}
        </Text>
      </View>
    );
  return (
    <Paper className="p-16">
      <Text tone="secondary" className="text-14">
        {t("sa.aiContext.spendCapStatus", {
          spent: dollars(totalCostThisMonth),
          cap,
          percent: percent(spendCapUsedRatio),
        })}
      </Text>
    </Paper>
  );
}

function ProviderKeys({ keys }: { keys: NonNullable<AiContextUsage["providerKeys"]> }) {
  const { t } = useI18n();
  return (
    <SettingsCard title={t("sa.aiContext.providerKeys")} hint={t("sa.aiContext.providerKeysHint")}>
      {keys.map(({ provider, envVar, configured }) => (
        <View key={provider ?? envVar} className="flex-row items-center gap-12">
          <Text
            numberOfLines={1}
            className="min-w-0 flex-1 text-13"
            style={{ fontFamily: "monospace", writingDirection: "ltr" }}
          >
            {envVar}
          </Text>
          <Text
            tone={configured ? "inherit" : "secondary"}
            className={configured ? "font-semibold text-13 text-success-letters" : "text-13"}
          >
            {t(configured ? "sa.aiContext.providerKeyConfigured" : "sa.aiContext.providerKeyMissing")}
          </Text>
        </View>
      ))}
    </SettingsCard>
  );
}

/** What the AI has cost and saved this month. */
export function AiUsage() {
  const { t } = useI18n();
  const query = useSaAiContextUsage();
  const { isUnknown, isFailed, isRetrying, retry } = useRecognitionStatus(query);
  if (isFailed) return <LoadFailed text={t("common.figuresFailed")} onRetry={retry} retrying={isRetrying} />;
  if (isUnknown) return <AdminSkeleton height={160} />;
  const usage = statsPayload(query.data);
  return (
    <>
      <StatGrid>
        <StatCard
          icon="ph-currency-dollar"
          label={t("sa.aiContext.totalCostThisMonth")}
          value={dollars(usage.totalCostThisMonth)}
        />
        <StatCard
          icon="ph-database"
          label={t("sa.aiContext.cacheHitRate")}
          value={percent(usage.cacheHitRate)}
        />
        <StatCard icon="ph-bowl-food" label={t("sa.aiContext.matchRate")} value={percent(usage.matchRate)} />
        <StatCard
          icon="ph-arrow-square-out"
          label={t("sa.aiContext.fallbackRate")}
          value={percent(usage.fallbackRate)}
        />
      </StatGrid>
      <SpendCap usage={usage} />
      <ProviderKeys keys={usage.providerKeys ?? []} />
    </>
  );
}
