import { useState } from "react";
import { fromIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { asArray, statsPayload } from "@/domain/replies";
import { formatMoney } from "@/domain/staff/formats";
import { openAdminScreen } from "@/frame/navigation";
import { useCoachCalendar } from "@/hooks/appointments";
import { usePaymentsLive } from "@/hooks/billing";
import { useCurrentUser } from "@/hooks/me";
import { isColdPending, useQueryStatus } from "@/hooks/query-status";
import { useCoachBusinessSummary, useCoachClientsOverview } from "@/hooks/staff/coach-clients";
import { useCoachDashboardMessages, useCoachDashboardStats } from "@/hooks/staff/coach-dashboard";
import { useCoachInvites } from "@/hooks/staff/coach-profile";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { useToday } from "@/platform/today";
import { Skeleton } from "@/ui/forms/Skeleton";
import { IconButton } from "@/ui/IconButton";
import { LoadFailed } from "@/ui/LoadFailed";
import { SHADOWS } from "@/ui/shadows";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { PageHeading } from "@/ui/staff/board/PageHeading";
import { PillAction } from "@/ui/staff/board/PillAction";
import { SummaryGrid, SummaryTile } from "@/ui/staff/board/SummaryTile";
import { GLASS_CIRCLE_CLASSES } from "@/ui/staff/glass-classes";
import { CoachInviteModal } from "../../clients/CoachInviteModal";
import { AdminHeaderAction, useAdminHeader } from "../../frame/screen-header";
import { ClientStatsCard } from "./ClientStatsCard";
import { DailySchedule } from "./DailySchedule";
import { DuePaymentsBoard } from "./DuePaymentsBoard";
import { ProgressBoard } from "./ProgressBoard";

function useGreeting() {
  const { t, locale } = useI18n();
  const today = useToday();
  const [firstName] = (useCurrentUser()?.name ?? "").split(" ");
  useAdminHeader({
    title: t("coach.dashboard.hello", { name: firstName || t("coachPages.coach") }),
    subtitle: dateFormatFor(locale, { weekday: "long", day: "numeric", month: "long" }).format(
      fromIsoDate(today),
    ),
  });
}

/** The coach's home: how the clients are doing, what the day brings, and who needs something. */
export function CoachDashboard() {
  const { t, locale } = useI18n();
  useGreeting();
  const coachId = useCurrentUser()?.id;
  const paymentsLive = usePaymentsLive();
  const stats = useCoachDashboardStats();
  const messages = useCoachDashboardMessages();
  const summary = useCoachBusinessSummary();
  const sessions = useCoachCalendar(coachId);
  const clients = useCoachClientsOverview();
  const queryStatus = useQueryStatus({ stats, messages, summary, sessions, clients });
  // Prefetches the link for the invitation.
  useCoachInvites();
  const [isInviting, setIsInviting] = useState(false);

  if (isColdPending(stats)) return <AdminScreenFallback />;

  const invite = () => setIsInviting(true);
  const retry = () => void queryStatus.retry();
  const failed = (text: TextKey) => (
    <LoadFailed text={t(text)} onRetry={retry} retrying={queryStatus.isRetrying} className="px-16" />
  );
  const fallback = (name: "sessions" | "clients", text: TextKey) => {
    if (queryStatus.failures[name]) return failed(text);
    return queryStatus.unread.includes(name) ? <Skeleton height={96} /> : undefined;
  };
  /** A dash until the figure is loaded; after a failure a tap retries. */
  const tile = (name: "messages" | "summary", value: number | string, screen: string) =>
    queryStatus.failures[name]
      ? { value: "—", note: t("offline.retry"), onPress: retry }
      : { value: queryStatus.unread.includes(name) ? "—" : value, onPress: () => openAdminScreen(screen) };

  const { totalUnread, messages: unread } = statsPayload(messages.data);
  const business = statsPayload(summary.data);
  const outstanding = business.outstanding ?? 0;

  return (
    <>
      {paymentsLive ? (
        <PageHeading
          action={
            <>
              <PillAction
                variant="primary"
                icon="ph-link"
                label={t("coach.generateInvite")}
                onPress={invite}
              />
              <PillAction
                icon="ph-users-three"
                label={t("mobile.staff.myClients")}
                onPress={() => openAdminScreen("clients")}
              />
            </>
          }
        />
      ) : (
        <AdminHeaderAction>
          <IconButton
            n="ph-plus"
            size={42}
            className={GLASS_CIRCLE_CLASSES}
            iconClassName="text-m-text"
            style={SHADOWS.card}
            accessibilityLabel={t("coach.dashboard.inviteClient")}
            onPress={invite}
          />
        </AdminHeaderAction>
      )}
      {queryStatus.failures.stats ? (
        failed("coach.dashboard.loadError")
      ) : (
        <ClientStatsCard stats={statsPayload(stats.data)} onViewAll={() => openAdminScreen("clients")} />
      )}
      <SummaryGrid>
        <SummaryTile
          label={t("adminx.messages")}
          {...tile("messages", totalUnread ?? unread?.length ?? 0, "messages")}
        />
        {paymentsLive ? (
          <SummaryTile
            label={t("coach.business.outstanding")}
            tone={outstanding > 0 ? "warn" : "default"}
            {...tile("summary", formatMoney(outstanding, business.currency, locale), "payments")}
          />
        ) : null}
      </SummaryGrid>
      <DailySchedule
        sessions={asArray(sessions.data)}
        fallback={fallback("sessions", "app.more.appointments.loadFailed")}
        onOpenCalendar={() => openAdminScreen("appointments")}
      />
      <ProgressBoard
        clients={asArray(clients.data)}
        fallback={fallback("clients", "coach.clientList.loadError")}
      />
      {paymentsLive ? <DuePaymentsBoard summary={business} /> : null}
      <CoachInviteModal open={isInviting} onClose={() => setIsInviting(false)} />
    </>
  );
}
