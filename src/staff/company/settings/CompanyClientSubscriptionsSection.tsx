import { failureText } from "@/data/device/failure-text";
import { coachOf, isFormerCompanyClient } from "@/domain/staff/company-client";
import type { CompanyClient } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { Badge } from "@/ui/staff/Badge";
import { DataTable } from "@/ui/staff/lists/DataTable";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { useOwnClients } from "../use-own-clients";
import { ClientNotice } from "./ClientNotice";
import { useTemporaryValue } from "./use-temporary-value";

const SEARCHED = ["name", "email"] as const;

const SENT_SHOWN_MS = 2500;

const columnsIn = (t: Translate, notifiedId: string | null): DataTableColumn<CompanyClient>[] => {
  const membershipOf = ({ id }: CompanyClient) =>
    t(
      id === notifiedId
        ? "company.settings.clientSubscriptions.notifySent"
        : "company.settings.clientSubscriptions.status.active",
    );
  return [
    { accessorKey: "name", header: t("adminx.clientName"), meta: { mobilePrimary: true } },
    { accessorKey: "email", header: t("users.colEmail") },
    {
      id: "coach",
      header: t("adminx.coachName"),
      accessorFn: (client) => coachOf(client)?.name || t("company.clientList.unassigned"),
    },
    {
      id: "membership",
      header: t("company.settings.clientSubscriptions.membership"),
      accessorFn: membershipOf,
      cell: ({ row, value }) =>
        row.id === notifiedId ? (
          <Text tone="brand" className="font-medium text-14">
            {String(value)}
          </Text>
        ) : (
          <Badge variant="accent">{String(value)}</Badge>
        ),
    },
  ];
};

/** The company's current members, with a button to send each a message. */
export function CompanyClientSubscriptionsSection() {
  const { t } = useI18n();
  const { company, clients, rest, error, isUnknown, isFailed, retry } = useOwnClients();
  const { opened: notified, open: notify, close: closeNotice } = useDisclosure<CompanyClient>();
  const { shown, opening } = useRetainedValue(notified);
  const [sentId, tellSent] = useTemporaryValue<string>(SENT_SHOWN_MS);
  return (
    <>
      <Text tone="secondary" className="text-14">
        {t("company.settings.clientSubscriptions.billingLaterNote")}
      </Text>
      <DataTable
        columns={columnsIn(t, sentId)}
        data={clients.filter((client) => !isFormerCompanyClient(client, company?.id))}
        filterKeys={SEARCHED}
        searchPlaceholder={t("company.settings.clientSubscriptions.searchPlaceholder")}
        loading={isUnknown && !isFailed}
        loadingMessage={t("loading")}
        loadError={isFailed ? t("company.clientList.loadError") : null}
        onRetry={retry}
        rest={rest}
        emptyMessage={t("company.settings.clientSubscriptions.empty")}
        onRowPress={notify}
      />
      {error && !isFailed ? (
        <Text role="alert" tone="inherit" className="text-14 text-m-error">
          {failureText(error, t("company.clientList.loadError"))}
        </Text>
      ) : null}
      {shown ? (
        <ClientNotice
          key={opening}
          open={notified !== null}
          onClose={closeNotice}
          client={shown}
          companyName={company?.name}
          onSent={tellSent}
        />
      ) : null}
    </>
  );
}
