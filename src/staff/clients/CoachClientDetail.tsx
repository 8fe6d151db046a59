import type { ReactNode } from "react";
import { View } from "react-native";
import { coachConversations } from "@/domain/messages/records";
import { asArray, unwrap } from "@/domain/replies";
import { accessTo, type ClientPage } from "@/domain/staff/client-access";
import { displayName, isCoached } from "@/domain/staff/coach-client";
import { readBillList } from "@/domain/staff/issued-bills";
import type { CoachClient } from "@/domain/staff/records";
import { openAdminScreen } from "@/frame/navigation";
import { useBills, usePaymentsLive } from "@/hooks/billing";
import { useCurrentUser } from "@/hooks/me";
import { useConversations } from "@/hooks/messages/conversations";
import { useQueryStatus } from "@/hooks/query-status";
import { useClientStepsGoal, useClientToday } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";
import { Panel } from "@/ui/staff/Panel";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { BillsPanel } from "../bills/BillsPanel";
import { useAdminSubpage } from "../frame/screen-header";
import { CoachClientPlanSupplements } from "../plans/supplements/CoachClientPlanSupplements";
import { CoachSupplementLogs } from "../plans/supplements/CoachSupplementLogs";
import { CoachClientTrainingPlans } from "../plans/training/CoachClientTrainingPlans";
import { CoachLeaveClientDialog } from "./CoachLeaveClientDialog";
import { ClientHomePage } from "./hub/ClientHomePage";
import { ClientNutritionPage } from "./hub/ClientNutritionPage";
import { ClientSettingsPage } from "./hub/ClientSettingsPage";
import { CoachClientHubHeader } from "./hub/CoachClientHubHeader";
import { CoachClientPermissions } from "./hub/CoachClientPermissions";
import { CoachFollowUpDrawer } from "./hub/CoachFollowUpDrawer";
import { PAGE_TITLES, parentOf } from "./hub/client-pages";
import { StatusBadge } from "./hub/StatusBadge";
import { ClientOverviewPage } from "./overview/ClientOverviewPage";
import { CoachStepsGoalDialog } from "./overview/CoachStepsGoalDialog";
import { CoachClientProgress } from "./progress/CoachClientProgress";

export interface CoachClientDetailProps {
  client: CoachClient;
  tab?: ClientPage;
  onTabChange: (tab: ClientPage) => void;
  onBack: () => void;
  onEdit?: () => void;
  /** Whose workspace shows the client. */
  viewer?: "coach" | "company";
  /** The client has left the company: the pages are read-only. */
  isFormer?: boolean;
  /** The company's own chat with the client. */
  renderMessages?: () => ReactNode;
  /** Stands beside the note that the client has left. */
  formerAction?: ReactNode;
}

/** All pages of one client. The URL says which one is open. */
export function CoachClientDetail({
  client,
  tab = "home",
  onTabChange,
  onBack,
  onEdit,
  viewer = "coach",
  isFormer = false,
  renderMessages,
  formerAction,
}: CoachClientDetailProps) {
  const { t } = useI18n();
  const me = useCurrentUser();
  const isCoach = viewer === "coach";
  const { id: clientId = "", assignmentId } = client;
  const clientName = displayName(client) || t("chat.clientFallback");

  const conversations = useConversations({ enabled: isCoach && !isCoached(client) });
  const paymentsLive = usePaymentsLive();
  const bills = useBills({ clientId }, { enabled: clientId !== "" });
  const hasBills = paymentsLive && readBillList(bills.data).clientBillsPlacement === viewer;
  const hasChat = isCoach
    ? coachConversations(asArray(conversations.data)).some((one) => one.clientId === clientId)
    : renderMessages !== undefined;
  const access = accessTo(client, isFormer, { me, workspace: viewer, hasChat, hasBills });
  // The page in the URL may become accessible later: the bills have to be fetched first.
  const page = access.pages.includes(tab) ? tab : "home";

  const isOpen = clientId !== "" && access.seesDays;
  const day = useClientToday(clientId, useToday(), { enabled: isOpen });
  const queryStatus = useQueryStatus({ day });
  const today = access.seesDays ? unwrap(day.data) : null;
  const goal = useClientStepsGoal(clientId, {
    enabled: isOpen && (page === "overview" || page === "settings"),
  });
  const stepsGoal = goal.data === undefined ? undefined : (unwrap(goal.data)?.targetSteps ?? null);

  const {
    opened: followUp,
    open: planFollowUp,
    close: closeFollowUp,
  } = useDisclosure<"booking" | "interval">();
  const { shown: followUpPurpose, opening } = useRetainedValue(followUp);
  const { isOpen: isSettingSteps, open: setSteps, close: closeSteps } = useDisclosure();
  const { isOpen: isLeaving, open: leave, close: stay } = useDisclosure();

  useAdminSubpage({
    title: page === "home" ? clientName : t(PAGE_TITLES[page]),
    subtitle: page === "home" ? null : clientName,
    onBack: page === "home" ? onBack : () => onTabChange(parentOf(page)),
  });

  const editStepsGoal = access.changesDays ? () => setSteps(true) : undefined;
  const message = () => {
    if (isCoach) openAdminScreen("messages", { client: clientId });
    else onTabChange("messages");
  };

  const fallback = () => {
    if (!access.seesDays)
      return (
        <View>
          <StatusBadge status={access.status} />
        </View>
      );
    if (!queryStatus.isFailed) return <AdminSkeleton height={72} />;
    return (
      <LoadFailed
        text={t("coach.clientHub.loadFailed")}
        onRetry={() => void queryStatus.retry()}
        retrying={queryStatus.isRetrying}
        className="py-8"
      />
    );
  };

  const show: Readonly<Record<ClientPage, () => ReactNode>> = {
    home: () => (
      <ClientHomePage
        client={client}
        today={today}
        pages={access.pages}
        isFormer={isFormer}
        formerAction={formerAction}
        onOpen={onTabChange}
        header={
          <CoachClientHubHeader
            client={client}
            status={access.status}
            today={today}
            isLoading={isOpen && day.isPending}
            fallback={fallback()}
            canBookFollowUp={access.canFollowUp}
            onMessage={access.canMessage ? message : undefined}
            onBookFollowUp={() => planFollowUp("booking")}
            onOpenSession={() => openAdminScreen("appointments")}
          />
        }
      />
    ),
    overview: () => (
      <ClientOverviewPage client={client} stepsGoal={stepsGoal} onEditStepsGoal={editStepsGoal} />
    ),
    training: () => <CoachClientTrainingPlans client={client} />,
    nutrition: () => <ClientNutritionPage client={client} />,
    supplements: () => (
      <>
        <Panel title={t("coach.planSupplements.title")}>
          <CoachClientPlanSupplements clientId={clientId} />
        </Panel>
        <Panel title={t("coach.supplementLogs.title")}>
          <CoachSupplementLogs clientId={clientId} />
        </Panel>
      </>
    ),
    progress: () => <CoachClientProgress clientId={clientId} readOnly={!access.changesDays} />,
    permissions: () => <CoachClientPermissions clientId={clientId} />,
    settings: () => (
      <ClientSettingsPage
        client={client}
        clientName={clientName}
        isCoach={isCoach}
        canInvite={access.canInvite}
        stepsGoal={stepsGoal}
        onEditStepsGoal={editStepsGoal}
        onOpenPermissions={
          access.pages.includes("permissions") ? () => onTabChange("permissions") : undefined
        }
        onEdit={access.canEdit ? onEdit : undefined}
        onSetFollowUp={access.canFollowUp ? () => planFollowUp("interval") : undefined}
        onOpenBills={hasBills ? () => onTabChange("bills") : undefined}
        onRemove={access.canRemove ? () => leave(true) : undefined}
      />
    ),
    bills: () => <BillsPanel clientId={clientId} readOnly={!access.changesBills} />,
    messages: () => renderMessages?.(),
  };

  return (
    <>
      {show[page]()}
      <CoachStepsGoalDialog
        open={isSettingSteps}
        onClose={closeSteps}
        clientId={clientId}
        value={stepsGoal}
      />
      <CoachLeaveClientDialog
        scope={viewer}
        client={client}
        open={isLeaving}
        onClose={stay}
        onDone={() => stay() && onBack()}
      />
      {isCoach && followUpPurpose ? (
        <CoachFollowUpDrawer
          key={opening}
          open={followUp !== null}
          onClose={closeFollowUp}
          assignmentId={assignmentId}
          clientId={clientId}
          clientName={clientName}
          value={client.followUpIntervalDays}
          isBookingSession={followUpPurpose === "booking"}
        />
      ) : null}
    </>
  );
}
