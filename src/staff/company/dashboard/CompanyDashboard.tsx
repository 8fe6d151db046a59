import { statsPayload, unwrap } from "@/domain/replies";
import { openAdminScreen } from "@/frame/navigation";
import { usePaymentsLive } from "@/hooks/billing";
import { useQueryStatus } from "@/hooks/query-status";
import { useCompanyBilling, useCompanyDashboardStats } from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { SummaryGrid, SummaryTile } from "@/ui/staff/board/SummaryTile";
import { useAdminHeader } from "../../frame/screen-header";
import { CoachesBoard } from "./CoachesBoard";
import { PayoutsMoneyPanel } from "./PayoutsMoneyPanel";

/** The owner's home: how the company is doing, and where its money goes. */
export function CompanyDashboard() {
  const { t } = useI18n();
  const paymentsLive = usePaymentsLive();
  const billing = useCompanyBilling();
  const stats = useCompanyDashboardStats();
  const { unread, failures, isRetrying, retry } = useQueryStatus({ billing, stats });
  const company = unwrap(billing.data);
  const figures = statsPayload(stats.data);
  const isLoading = unread.length === 2 && !(failures.billing && failures.stats);
  useAdminHeader({ title: isLoading ? t("adminx.dashboard") : company?.name || t("adminx.company") });
  if (isLoading) return <AdminScreenFallback />;

  const tryAgain = () => void retry();
  /** Some figures are in both responses. One that hasn't arrived yet is a dash; after a failure a tap retries. */
  const tile = (value: number | null | undefined, note: string, onPress?: () => void) => {
    if (typeof value === "number") return { value, note, onPress };
    if (failures.stats) return { value: "—", note: t("offline.retry"), onPress: tryAgain };
    return unread.length > 0 ? { value: "—", note, onPress } : { value: 0, note, onPress };
  };
  const newClients = figures.clientGrowth?.at(-1)?.count ?? 0;

  return (
    <>
      <SummaryGrid>
        <SummaryTile
          label={t("adminx.clients")}
          {...tile(
            company?.clientCount ?? figures.totalPlayers,
            t("staffDashboard.newThisMonth", { count: unread.includes("stats") ? "—" : newClients }),
            () => openAdminScreen("clients"),
          )}
        />
        <SummaryTile
          label={t("company.appointmentsThisWeek")}
          {...tile(figures.activeAppointmentsThisWeek, t("staffDashboard.sessionsBookedHint"))}
        />
      </SummaryGrid>
      <CoachesBoard
        coaches={unread.includes("stats") ? null : (figures.coachRows ?? [])}
        total={company?.coachCount ?? figures.totalCoaches}
        isFailed={failures.stats !== undefined}
        isRetrying={isRetrying}
        onRetry={tryAgain}
      />
      {paymentsLive ? <PayoutsMoneyPanel /> : null}
    </>
  );
}
