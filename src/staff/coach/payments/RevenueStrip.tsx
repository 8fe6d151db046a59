import { statsPayload } from "@/domain/replies";
import { useReadings } from "@/hooks/readings";
import { useCoachRevenueOverview } from "@/hooks/staff/coach-desk";
import { useI18n } from "@/i18n/provider";
import { money } from "@/ui/forms/money";
import { LoadFailed } from "@/ui/LoadFailed";
import { StatStrip } from "@/ui/staff/StatStrip";

/** What the packages bring in. */
export function RevenueStrip({ packageCount }: { packageCount: number }) {
  const { t } = useI18n();
  const overview = useCoachRevenueOverview();
  const { isFailed, isUnknown, isRetrying, retry } = useReadings({ overview });
  if (isFailed)
    return (
      <LoadFailed
        text={t("coach.payments.revenueLoadError")}
        onRetry={() => void retry()}
        retrying={isRetrying}
      />
    );
  const { mrr, activeClients, packages } = statsPayload(overview.data);
  const known = (figure: string | number) => (isUnknown ? "—" : figure);
  return (
    <StatStrip
      stats={[
        { key: "mrr", label: t("adminx.mrr"), value: known(money(mrr)) },
        { key: "clients", label: t("dashboard.activeClients"), value: known(activeClients ?? 0) },
        { key: "packages", label: t("coach.payments.packages"), value: known(packages ?? packageCount) },
      ]}
    />
  );
}
