import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import { numberOrZero } from "@/domain/numbers";
import { asArray, localizedName } from "@/domain/replies";
import { contentStatusVariant, translatedOr } from "@/domain/staff/console-texts";
import { isPendingReview, isPubliclyVisible } from "@/domain/training/program-sharing";
import type { Program } from "@/domain/training/records";
import { useBusyIds } from "@/hooks/busy-ids";
import { useQueryStatus } from "@/hooks/query-status";
import { usePrograms, useUpdateProgram } from "@/hooks/training/programs";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { Badge } from "@/ui/staff/Badge";
import { DataTable } from "@/ui/staff/lists/DataTable";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { PageHeader } from "@/ui/staff/PageHeader";

type Decision = "published" | "rejected";

interface Review {
  decide: (id: string, status: Decision) => void;
  isBusy: (id: string) => boolean;
}

const columnsIn = (t: Translate, locale: string, { decide, isBusy }: Review): DataTableColumn<Program>[] => [
  {
    id: "title",
    header: t("adminx.name"),
    accessorFn: ({ title }) => localizedName(title, locale),
    meta: { mobilePrimary: true },
  },
  { id: "author", header: t("sa.programs.author"), accessorFn: ({ createdBy }) => createdBy?.name },
  {
    id: "routines",
    header: t("sa.programs.routines"),
    accessorFn: ({ _count }) => numberOrZero(_count?.routines),
  },
  {
    accessorKey: "status",
    header: t("adminx.status"),
    cell: ({ row: { status } }) => (
      <Badge variant={contentStatusVariant[status ?? ""]}>
        {translatedOr(t, `sa.programs.status.${status}`, status ?? "—")}
      </Badge>
    ),
  },
  {
    id: "actions",
    cell: ({ row }) => (
      <>
        {isPendingReview(row) ? (
          <AdminIconButton
            icon="ph-check"
            label={t("adminx.approve")}
            variant="ghost"
            size={32}
            active
            isIrreversible
            disabled={isBusy(row.id ?? "")}
            onPress={() => decide(row.id ?? "", "published")}
          />
        ) : null}
        {isPendingReview(row) || isPubliclyVisible(row) ? (
          <AdminIconButton
            icon="ph-x"
            label={t("adminx.reject")}
            variant="ghost"
            size={32}
            tone="danger"
            isIrreversible
            disabled={isBusy(row.id ?? "")}
            onPress={() => decide(row.id ?? "", "rejected")}
          />
        ) : null}
      </>
    ),
  },
];

/** Programs that people want to share with everybody. */
export function SaPrograms() {
  const { t, locale } = useI18n();
  const [isQueue, setIsQueue] = useState(true);
  const list = usePrograms({ ...(isQueue && { review: "pending" }), limit: 100 });
  const { isUnknown, isFailed, retry } = useQueryStatus({ list });
  const programs = asArray(list.data);
  const { isBusy, during } = useBusyIds();
  const update = useUpdateProgram({
    onSuccess: (_, { body }) =>
      toast.success(t(body.status === "published" ? "sa.programs.approved" : "sa.programs.rejected")),
    onError: (error) => toast.error(failureText(error, t("adminx.saveFailed"))),
  });
  const decide = async (id: string, status: Decision) => {
    await update.mutateAsync({ id, body: { status } });
    // Until the refetch the row would offer the same decision again.
    await list.refetch({ cancelRefetch: false });
  };
  const count = t("adminx.totalItems", { n: isUnknown ? "—" : programs.length });
  return (
    <>
      <PageHeader
        subtitle={isQueue ? t("sa.programs.queue") : count}
        action={
          <AdminButton
            startIcon={isQueue ? "ph-list" : "ph-hourglass"}
            size="full"
            onPress={() => setIsQueue(!isQueue)}
          >
            {t(isQueue ? "sa.programs.showAll" : "sa.programs.pendingQueue")}
          </AdminButton>
        }
      />
      <DataTable
        columns={columnsIn(t, locale, {
          isBusy,
          decide: (id, status) => void during(id, decide(id, status)).catch(() => undefined),
        })}
        data={programs}
        filterKeys={["title", "status"]}
        searchPlaceholder={t("common.searchPlaceholder")}
        loading={isUnknown && !isFailed}
        loadingMessage={t("loading")}
        loadError={isFailed ? t("dataTable.loadFailed") : null}
        onRetry={retry}
        emptyMessage={t(isQueue ? "sa.programs.empty" : "adminx.noRecords")}
      />
    </>
  );
}
