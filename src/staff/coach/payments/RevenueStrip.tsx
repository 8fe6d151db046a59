import type { RevenueOverview } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { money } from "@/ui/forms/money";
import { LoadFailed } from "@/ui/LoadFailed";
import { StatStrip } from "@/ui/staff/stats/StatStrip";

interface RevenueStripProps {
  /** Null until it is loaded. */
  overview: RevenueOverview | null;
  packageCount: number;
  isFailed: boolean;
  isRetrying: boolean;
  onRetry: () => void;
}

/** What the packages bring in. */
export function RevenueStrip({ overview, packageCount, isFailed, isRetrying, onRetry }: RevenueStripProps) {
  const { t } = useI18n();
  if (isFailed)
    return <LoadFailed text={t("coach.payments.revenueLoadError")} onRetry={onRetry} retrying={isRetrying} />;
  const { mrr, activeClients, packages } = overview ?? {};
  const known = (figure: string | number) => (overview ? figure : "—");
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
