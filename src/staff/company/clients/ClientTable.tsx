import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { coachOf, isFormerCompanyClient } from "@/domain/staff/company-client";
import type { CompanyClient } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Badge } from "@/ui/staff/Badge";
import { DataTable, type DataTableProps } from "@/ui/staff/lists/DataTable";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { PageHeader } from "@/ui/staff/PageHeader";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { CoachLeaveClientDialog } from "../../clients/CoachLeaveClientDialog";
import type { useOwnClients } from "../use-own-clients";
import { CompanyInviteModal } from "./CompanyInviteModal";

interface ClientTableProps extends Pick<DataTableProps<CompanyClient>, "view"> {
  own: ReturnType<typeof useOwnClients>;
  onOpen: (client: CompanyClient) => void;
  onAdd: () => void;
  onEdit: (client: CompanyClient) => void;
  onOffer: () => void;
}

const SEARCHED = ["name", "email"] as const;

const columnsIn = (
  t: Translate,
  isFormer: (client: CompanyClient) => boolean,
): DataTableColumn<CompanyClient>[] => [
  { accessorKey: "name", header: t("adminx.clientName"), meta: { mobilePrimary: true } },
  { accessorKey: "email", header: t("users.colEmail") },
  {
    id: "coach",
    header: t("adminx.coachName"),
    // Never empty, or the row would leave it out.
    accessorFn: (client) => coachOf(client)?.name || t("company.clientList.unassigned"),
    cell: ({ row, value }) => {
      if (isFormer(row)) return <Badge>{t("company.clientList.formerBadge")}</Badge>;
      if (coachOf(row)?.name) return String(value);
      return <Text className="text-14 text-m-muted">{String(value)}</Text>;
    },
  },
];

/** The company's clients, with buttons to add and invite more. */
export function ClientTable({ own, view, onOpen, onAdd, onEdit, onOffer }: ClientTableProps) {
  const { t } = useI18n();
  const { company, clients, rest, error, isUnknown, isFailed, retry } = own;
  const [isInviting, setIsInviting] = useState(false);
  const { opened: removing, open: remove, close: closeRemoval } = useDisclosure<CompanyClient>();
  const { shown: removed, opening } = useRetainedValue(removing);
  const isFormer = (client: CompanyClient) => isFormerCompanyClient(client, company?.id);
  // The line is always there, so that nothing moves when the total arrives.
  const count = t("company.clientList.subtitle", { count: isUnknown ? "—" : rest.total });

  return (
    <>
      <PageHeader
        subtitle={isUnknown && !isFailed ? t("loading") : count}
        action={
          <View className="gap-4">
            <AdminButton
              variant="primary"
              size="full"
              startIcon="ph-link"
              onPress={() => setIsInviting(true)}
            >
              {t("company.clientList.generateInvite")}
            </AdminButton>
            <View className="flex-row gap-10">
              <AdminButton variant="ghost" startIcon="ph-user-plus" className="flex-1 px-4" onPress={onAdd}>
                {t("company.clientList.newClient")}
              </AdminButton>
              <AdminButton variant="ghost" startIcon="ph-megaphone" className="flex-1 px-4" onPress={onOffer}>
                {t("company.offers.open")}
              </AdminButton>
            </View>
          </View>
        }
      />
      <Text tone="secondary" className="text-13">
        {t("company.clientList.inviteLineHint")}
      </Text>
      <DataTable
        columns={columnsIn(t, isFormer)}
        data={clients}
        filterKeys={SEARCHED}
        view={view}
        searchPlaceholder={t("company.clientList.searchPlaceholder")}
        loading={isUnknown && !isFailed}
        loadingMessage={t("loading")}
        loadError={isFailed ? t("company.clientList.loadError") : null}
        onRetry={retry}
        rest={rest}
        emptyMessage={t("company.clientList.empty")}
        onRowPress={onOpen}
        getRowSwipeActions={(client) =>
          isFormer(client)
            ? []
            : [
                { label: t("edit"), icon: "ph-pencil-simple", onPress: () => onEdit(client) },
                {
                  label: t("company.clientList.removeAction"),
                  icon: "ph-user-minus",
                  tone: "danger",
                  onPress: () => remove(client),
                },
              ]
        }
      />
      {error && !isFailed ? (
        <Text role="alert" tone="inherit" className="text-14 text-m-error">
          {failureText(error, t("company.clientList.loadError"))}
        </Text>
      ) : null}
      <CompanyInviteModal open={isInviting} onClose={() => setIsInviting(false)} />
      {removed ? (
        <CoachLeaveClientDialog
          key={opening}
          scope="company"
          client={removed}
          open={removing !== null}
          onClose={closeRemoval}
        />
      ) : null}
    </>
  );
}
