import { View } from "react-native";
import { statusOf } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { useUpdateCoachClientAssignment } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { GroupedListGroup } from "@/ui/staff/grouped-list/GroupedListGroup";
import { GroupedListRow } from "@/ui/staff/grouped-list/GroupedListRow";
import { Panel } from "@/ui/staff/Panel";
import { Text } from "@/ui/Text";
import { stepsGoalLabel } from "../overview/steps-goal-label";
import { useStatusQuestion } from "../use-status-question";
import { CoachClientStatusMenu } from "./CoachClientStatusMenu";
import { CoachCompanyInviteActions } from "./CoachCompanyInviteActions";
import { followUpDisplayLabel } from "./follow-up";
import { SectionRow } from "./SectionRow";
import { StatusBadge } from "./StatusBadge";

interface ClientSettingsPageProps {
  client: CoachClient;
  clientName: string;
  isCoach: boolean;
  /** The signed-in coach belongs to a company, which the client may join. */
  canInvite: boolean;
  stepsGoal?: number | null;
  // Without its callback a row is left out.
  onEdit?: () => void;
  onSetFollowUp?: () => void;
  onEditStepsGoal?: () => void;
  onOpenPermissions?: () => void;
  onOpenBills?: () => void;
  onRemove?: () => void;
}

/** A client's settings. */
export function ClientSettingsPage({
  client,
  clientName,
  isCoach,
  canInvite,
  stepsGoal,
  onEdit,
  onSetFollowUp,
  onEditStepsGoal,
  onOpenPermissions,
  onOpenBills,
  onRemove,
}: ClientSettingsPageProps) {
  const { t, locale } = useI18n();
  const setStatus = useUpdateCoachClientAssignment({ tellFailure: true });
  const { id: clientId = "" } = client;
  const status = statusOf(client);
  const { beforeStatus, dialog } = useStatusQuestion(client);
  const change = (next: string) =>
    beforeStatus(next, () => clientId && setStatus.mutate({ clientId, status: next }));
  return (
    <>
      <GroupedListGroup>
        {onEdit ? (
          <SectionRow icon="ph-pencil-simple" label={t("coach.clientHub.editDetails")} onPress={onEdit} />
        ) : null}
        {isCoach ? (
          <SectionRow
            icon="ph-clipboard-text"
            label={t("coach.clientHub.coachingStatus")}
            control={
              // Former clients can only come back by a new request of their own.
              status === "inactive" ? (
                <StatusBadge status={status} />
              ) : (
                <CoachClientStatusMenu status={status} disabled={setStatus.isPending} onChange={change} />
              )
            }
          />
        ) : null}
        {onSetFollowUp ? (
          <SectionRow
            icon="ph-bell"
            label={t("coach.clientHub.checkInReminder")}
            summary={followUpDisplayLabel(client.followUpIntervalDays, t)}
            onPress={onSetFollowUp}
          />
        ) : null}
        {onEditStepsGoal ? (
          <SectionRow
            icon="ph-sneaker-move"
            label={t("coach.clientHub.stepsGoal")}
            summary={stepsGoal === undefined ? null : stepsGoalLabel(stepsGoal, t, locale)}
            onPress={onEditStepsGoal}
          />
        ) : null}
        {onOpenPermissions ? (
          <SectionRow
            icon="ph-lock-simple"
            label={t("coach.clientHub.whatTheyCanEdit")}
            onPress={onOpenPermissions}
          />
        ) : null}
        {onOpenBills ? (
          <SectionRow icon="ph-receipt" label={t("billing.bills.tab")} onPress={onOpenBills} />
        ) : null}
      </GroupedListGroup>
      {canInvite ? (
        <Panel title={t("coach.invites.companyPanel")}>
          <Text className="text-13 text-m-muted">{t("coach.invites.companyHint")}</Text>
          <CoachCompanyInviteActions clientId={clientId} clientName={clientName} />
        </Panel>
      ) : null}
      {onRemove ? (
        <GroupedListGroup>
          <GroupedListRow
            leading={
              <View className="size-36 items-center justify-center rounded-12 bg-m-error/10">
                <Icon n="ph-user-minus" s={18} className="text-m-error" />
              </View>
            }
            title={
              <Text tone="inherit" numberOfLines={1} className="font-semibold text-15 text-m-error">
                {t(isCoach ? "coach.clientDetail.removeClient" : "company.clientList.removeAction")}
              </Text>
            }
            onPress={onRemove}
          />
        </GroupedListGroup>
      ) : null}
      {dialog}
    </>
  );
}
