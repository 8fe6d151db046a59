import { numberFormatFor } from "@/domain/formatters";
import { numberOrZero } from "@/domain/numbers";
import { asArray, localizedName, statsPayload } from "@/domain/replies";
import type { SuperadminStats } from "@/domain/staff/console-reports";
import { formatShortDate } from "@/domain/staff/formats";
import { openAdminScreen } from "@/frame/navigation";
import { useQueryStatus } from "@/hooks/query-status";
import { useSaStats } from "@/hooks/staff/superadmin";
import { useI18n } from "@/i18n/provider";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { BoardCard } from "@/ui/staff/board/BoardCard";
import { BoardRow, InitialsBadge } from "@/ui/staff/board/BoardRow";
import { SummaryGrid, SummaryTile } from "@/ui/staff/board/SummaryTile";
import { StatusPill } from "@/ui/staff/lists/StatusPill";
import { Text } from "@/ui/Text";

const MOST_ROWS = 5;

const openWaiting = (screen: "foods" | "recipes") => openAdminScreen(screen, { pending: "1" });

interface FiguresProps {
  stats: SuperadminStats;
}

/** The library that has pending items; foods, if both have some. */
const waitingScreen = ({ pendingFoods, pendingRecipes }: SuperadminStats) =>
  !numberOrZero(pendingFoods) && numberOrZero(pendingRecipes) > 0 ? "recipes" : "foods";

function Totals({ stats }: FiguresProps) {
  const { t, locale } = useI18n();
  const written = (value: unknown) => numberFormatFor(locale).format(numberOrZero(value));
  const waiting = numberOrZero(stats.pendingFoods) + numberOrZero(stats.pendingRecipes);
  const users = numberOrZero(stats.totalCoaches) + numberOrZero(stats.totalClients);
  return (
    <SummaryGrid>
      <SummaryTile
        label={t("staffDashboard.waitingForReview")}
        value={written(waiting)}
        note={t("staffDashboard.foodsAndRecipes")}
        tone={waiting > 0 ? "warn" : "default"}
        onPress={() => openWaiting(waitingScreen(stats))}
      />
      <SummaryTile
        label={t("superadmin.companies")}
        value={written(stats.totalCompanies)}
        note={t("staffDashboard.newThisMonth", { count: written(stats.companiesThisMonth) })}
        onPress={() => openAdminScreen("companies")}
      />
      <SummaryTile
        label={t("staffDashboard.users")}
        value={written(users)}
        note={t("staffDashboard.usersSplit", {
          coaches: written(stats.totalCoaches),
          clients: written(stats.totalClients),
        })}
        onPress={() => openAdminScreen("users")}
      />
    </SummaryGrid>
  );
}

function ModerationQueue({ stats }: FiguresProps) {
  const { t, locale } = useI18n();
  const items = asArray(stats.pendingItems).slice(0, MOST_ROWS);
  return (
    <BoardCard
      icon="ph-flag"
      title={t("staffDashboard.moderationQueue")}
      count={items.length}
      onPress={() => openWaiting(waitingScreen(stats))}
      empty={items.length === 0 && t("staffDashboard.nothingToReview")}
    >
      {items.map(({ kind, id, name, createdByName }, index) => (
        <BoardRow
          key={`${kind} ${id}`}
          isFirst={index === 0}
          title={localizedName(name, locale) || "—"}
          // Beside the name it would leave too little room for that.
          subtitle={
            createdByName ? (
              <Text numberOfLines={1} className="text-13 text-m-muted" style={{ textAlign: ALIGN_TO_START }}>
                {createdByName}
              </Text>
            ) : null
          }
          trailing={
            kind === "food" ? (
              <StatusPill tone="green" label={t("adminx.foods")} className="shrink-0" />
            ) : (
              <StatusPill tone="amber" label={t("nav.recipes")} className="shrink-0" />
            )
          }
          onPress={() => openWaiting(kind === "food" ? "foods" : "recipes")}
        />
      ))}
    </BoardCard>
  );
}

function NewCompanies({ stats }: FiguresProps) {
  const { t, locale } = useI18n();
  const companies = asArray(stats.recentCompanies).slice(0, MOST_ROWS);
  const open = () => openAdminScreen("companies");
  return (
    <BoardCard
      icon="ph-buildings"
      title={t("staffDashboard.newCompanies")}
      count={companies.length}
      onPress={open}
      empty={companies.length === 0 && t("adminx.noRecords")}
    >
      {companies.map(({ id, name, createdAt }, index) => (
        <BoardRow
          key={id ?? index}
          isFirst={index === 0}
          leading={<InitialsBadge name={name} />}
          title={name || "—"}
          meta={formatShortDate(createdAt, locale)}
          onPress={open}
        />
      ))}
    </BoardCard>
  );
}

/** The superadmin's home: the platform's size, pending reviews and new companies. */
export function SaAnalytics() {
  const { t } = useI18n();
  const query = useSaStats();
  const { isUnknown, isFailed, isRetrying, retry } = useQueryStatus({ query });
  if (isFailed)
    return <LoadFailed text={t("common.figuresFailed")} onRetry={() => void retry()} retrying={isRetrying} />;
  if (isUnknown) return <AdminScreenFallback />;
  const stats = statsPayload(query.data);
  return (
    <>
      <Totals stats={stats} />
      <ModerationQueue stats={stats} />
      <NewCompanies stats={stats} />
    </>
  );
}
