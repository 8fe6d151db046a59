import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import { parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { asArray } from "@/domain/replies";
import type { CoachMatch } from "@/domain/staff/records";
import { useQueryStatus } from "@/hooks/query-status";
import { useCoachMatches, useUpdateCoachMatch } from "@/hooks/staff/coach-dashboard";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { CoachLibraryTable } from "@/ui/staff/lists/CoachLibraryTable";
import { FilterChips } from "@/ui/staff/lists/FilterChips";
import type { LibraryColumn } from "@/ui/staff/lists/library-column";
import { StatusPill } from "@/ui/staff/lists/StatusPill";
import { PageHeader } from "@/ui/staff/PageHeader";
import { LEAD_STATUSES, leadStatusLabel, leadTone, statusOfLead } from "./lead-status";

const DAY = { day: "numeric", month: "short", year: "numeric" } as const;

const columnsIn = (t: Translate, locale: string): LibraryColumn<CoachMatch>[] => [
  {
    key: "status",
    label: t("adminx.status"),
    sortValue: statusOfLead,
    render: (lead) => (
      <StatusPill tone={leadTone(statusOfLead(lead))} label={leadStatusLabel(statusOfLead(lead), t)} />
    ),
  },
  {
    key: "createdAt",
    label: t("adminx.date"),
    sortValue: ({ createdAt }) => parseTimestamp(createdAt)?.getTime() ?? 0,
    render: ({ createdAt }) => {
      const asked = parseTimestamp(createdAt);
      return asked ? dateFormatFor(locale, DAY).format(asked) : "—";
    },
  },
];

/** Everybody who has asked to be coached, to accept or to decline. */
export function CoachLeads() {
  const { t, locale } = useI18n();
  const list = useCoachMatches();
  const { isUnknown, isFailed, failures, retry } = useQueryStatus({ list });
  const leads = asArray(list.data);
  const [filter, setFilter] = useState<"all" | (typeof LEAD_STATUSES)[number]>("all");
  const { mutate, isPending } = useUpdateCoachMatch({ tellFailure: true });
  const withStatus = (status: string) => leads.filter((lead) => statusOfLead(lead) === status);
  const count = (rows: readonly CoachMatch[]) => (isUnknown ? undefined : rows.length);

  return (
    <>
      <PageHeader subtitle={t("coach.leads.intro")} />
      <FilterChips
        options={[
          { value: "all", label: t("coach.leads.filterAll"), count: count(leads) },
          ...LEAD_STATUSES.map((status) => ({
            value: status,
            label: leadStatusLabel(status, t),
            count: count(withStatus(status)),
          })),
        ]}
        value={filter}
        onChange={setFilter}
      />
      <CoachLibraryTable
        icon="ph-user-plus"
        rows={filter === "all" ? leads : withStatus(filter)}
        loading={isUnknown && !isFailed}
        loadError={isFailed ? failureText(failures.list, t("coach.leads.loadError")) : null}
        onRetry={retry}
        emptyMessage={t("coach.leads.emptyLong")}
        searchPlaceholder={t("coach.clientList.searchPlaceholder")}
        getTitle={({ client }) => client?.name || t("chat.clientFallback")}
        getSubtitle={({ client }) => client?.bio}
        getSearchText={({ client }) => `${client?.name ?? ""} ${client?.bio ?? ""}`}
        columns={columnsIn(t, locale)}
        getActions={(lead) =>
          statusOfLead(lead) === "PENDING"
            ? [
                {
                  key: "accept",
                  label: t("coach.leads.accept"),
                  icon: "ph-check",
                  isIrreversible: true,
                  disabled: isPending,
                  onClick: () => mutate({ id: lead.id, status: "ACCEPTED" }),
                },
                {
                  key: "decline",
                  label: t("coach.leads.decline"),
                  icon: "ph-x",
                  tone: "red",
                  isIrreversible: true,
                  disabled: isPending,
                  onClick: () => mutate({ id: lead.id, status: "DECLINED" }),
                },
              ]
            : []
        }
      />
    </>
  );
}
