import { useState } from "react";
import { View } from "react-native";
import { unwrap } from "@/domain/replies";
import { specializationDisplayLabel } from "@/domain/staff/coach-specialization";
import { coachIdOf, isFormerCompanyClient } from "@/domain/staff/company-client";
import type { CompanyCoach } from "@/domain/staff/records";
import { useQueryStatus } from "@/hooks/query-status";
import {
  useCompanyBilling,
  useCompanyClients,
  useCompanyCoaches,
  useDeleteCompanyCoach,
} from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { AdminButton } from "@/ui/staff/AdminButton";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { DataTable } from "@/ui/staff/lists/DataTable";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { PageHeader } from "@/ui/staff/PageHeader";
import { Text } from "@/ui/Text";
import { type RecordSheetProps, useDirectory } from "../../directory/use-directory";
import { CoachEditor } from "./CoachEditor";
import { CompanyCoachInviteModal } from "./CompanyCoachInviteModal";

const columnsIn = (t: Translate): DataTableColumn<CompanyCoach>[] => [
  { accessorKey: "name", header: t("adminx.coachName"), meta: { mobilePrimary: true } },
  { accessorKey: "email", header: t("users.colEmail") },
  {
    accessorKey: "specialization",
    header: t("company.coachList.specialization"),
    cell: ({ value }) => specializationDisplayLabel(value, t),
  },
  { accessorKey: "phone", header: t("adminx.phone"), meta: { mobileHidden: true } },
];
const SEARCHED = ["name", "email", "specialization", "phone"] as const;

/**
 * Says how many clients leave the company with a coach: without a number until they are loaded, and nothing if there
 * are none.
 */
function useLeavingClients(coachId: string | undefined): string[] {
  const { t } = useI18n();
  const companyId = unwrap(useCompanyBilling().data)?.id;
  const { list, rows, rest } = useCompanyClients(companyId, { isWhole: true });
  if (!list.data || rest.isMissing) return [t("company.coachList.removeEffectAnyClients")];
  const count = rows.filter(
    (client) => coachIdOf(client) === coachId && !isFormerCompanyClient(client, companyId),
  ).length;
  return count > 0 ? [t("company.coachList.removeEffectClients", { count })] : [];
}

function CoachRemoval({ open, onClose, record: { id, name } }: RecordSheetProps<CompanyCoach>) {
  const { t } = useI18n();
  const leavingClients = useLeavingClients(id);
  const { mutate, isPending } = useDeleteCompanyCoach({ tellFailure: true });
  return (
    <DeleteConfirmModal
      open={open}
      onClose={onClose}
      pending={isPending}
      title={t("company.coachList.removeTitle")}
      message={t("company.coachList.removeConfirm", { name: name ?? "" })}
      effects={[
        t("company.coachList.removeEffectDetach"),
        t("company.coachList.removeEffectKeepAccount"),
        ...leavingClients,
      ]}
      onConfirm={() => id && mutate(id, { onSuccess: onClose })}
    />
  );
}

/** The company's coaches, with buttons to add and invite more. */
export function CompanyCoaches() {
  const { t } = useI18n();
  const { list, rows: coaches, total, rest } = useCompanyCoaches();
  const { isUnknown, isFailed, retry } = useQueryStatus({ list });
  const [isInviting, setIsInviting] = useState(false);
  const { add, edit, askToDelete, editor, question } = useDirectory(coaches);
  // The line is always there, so that nothing moves when the total arrives.
  const count = t("company.coachList.subtitle", { count: isUnknown ? "—" : total });
  return (
    <>
      <PageHeader
        subtitle={isUnknown && !isFailed ? t("loading") : count}
        action={
          <View className="flex-row gap-10">
            <AdminButton
              variant="primary"
              startIcon="ph-link"
              className="flex-1 px-4"
              onPress={() => setIsInviting(true)}
            >
              {t("company.coachList.generateInvite")}
            </AdminButton>
            <AdminButton variant="ghost" startIcon="ph-user-plus" className="flex-1 px-4" onPress={add}>
              {t("company.coachList.newCoach")}
            </AdminButton>
          </View>
        }
      />
      <Text tone="secondary" className="text-13">
        {t("company.coachList.inviteLineHint")}
      </Text>
      <DataTable
        columns={columnsIn(t)}
        data={coaches}
        filterKeys={SEARCHED}
        searchPlaceholder={t("company.coachList.searchPlaceholder")}
        loading={isUnknown && !isFailed}
        loadingMessage={t("loading")}
        loadError={isFailed ? t("findCoach.loadFailed") : null}
        onRetry={retry}
        rest={rest}
        emptyMessage={t("adminx.noRecords")}
        onRowPress={edit}
        getRowSwipeActions={(coach) => [
          { label: t("delete"), icon: "ph-trash", tone: "danger", onPress: () => askToDelete(coach) },
        ]}
      />
      {editor ? <CoachEditor key={`editor ${editor.key}`} {...editor.props} /> : null}
      {question ? <CoachRemoval key={`question ${question.key}`} {...question.props} /> : null}
      <CompanyCoachInviteModal open={isInviting} onClose={() => setIsInviting(false)} />
    </>
  );
}
