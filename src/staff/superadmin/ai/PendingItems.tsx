import { asArray } from "@/domain/replies";
import type { PendingFoodItem } from "@/domain/staff/console-foods";
import {
  useRecognitionStatus,
  useReviewPendingFoodItem,
  useSaPendingFoodItems,
} from "@/hooks/staff/food-recognition";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { DataTable } from "@/ui/staff/lists/DataTable";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { categoryText, dayText, reviewBadge } from "../cells";
import { ItemApproval } from "./ItemApproval";
import { useDecision } from "./use-decision";

function estimateText({ estimatedNutrition }: PendingFoodItem): string {
  if (!estimatedNutrition) return "";
  const { calories, protein, carbs, fat } = estimatedNutrition;
  return `\u2066${calories ?? 0} kcal · P ${protein ?? 0} · C ${carbs ?? 0} · F ${fat ?? 0}\u2069`;
}

const columnsIn = (t: Translate, locale: string): DataTableColumn<PendingFoodItem>[] => [
  { accessorKey: "name", header: t("adminx.name"), meta: { mobilePrimary: true } },
  {
    accessorKey: "category",
    header: t("adminx.category"),
    cell: ({ row }) => categoryText(t, row.category),
  },
  {
    accessorKey: "status",
    header: t("adminx.status"),
    cell: ({ row }) => reviewBadge(t, row.status),
  },
  // Without a header, as the text needs that room.
  { id: "estimatedNutrition", accessorFn: estimateText },
  {
    accessorKey: "createdAt",
    header: t("users.colJoined"),
    cell: ({ row }) => dayText(locale, row.createdAt),
  },
];

/** Foods that the AI has estimated in scans, and that aren't in the library yet. */
export function PendingItems() {
  const { t, locale } = useI18n();
  const list = useSaPendingFoodItems({ status: "pending", limit: 200 });
  const { isUnknown, isFailed, retry } = useRecognitionStatus(list);
  const review = useReviewPendingFoodItem();
  const decide = useDecision(list);
  const { opened: approving, open: approve, close: closeApproval } = useDisclosure<PendingFoodItem>();
  const { shown, opening } = useRetainedValue(approving);

  const actions: DataTableColumn<PendingFoodItem> = {
    id: "actions",
    cell: ({ row }) => (
      <>
        <AdminIconButton icon="ph-check" label={t("adminx.approve")} onPress={() => approve(row)} />
        <AdminIconButton
          icon="ph-x"
          label={t("adminx.reject")}
          tone="danger"
          isIrreversible
          onPress={() => void decide(row.id, () => review.mutateAsync({ id: row.id, action: "reject" }))}
        />
      </>
    ),
  };
  return (
    <>
      <DataTable
        columns={[...columnsIn(t, locale), actions]}
        data={asArray(list.data)}
        onRowPress={approve}
        loading={isUnknown && !isFailed}
        loadingMessage={t("loading")}
        loadError={isFailed ? t("dataTable.loadFailed") : null}
        onRetry={retry}
        emptyMessage={t("sa.aiContext.noPendingItems")}
        filterKeys={["name", "category", "status"]}
        searchPlaceholder={t("common.searchPlaceholder")}
      />
      {shown ? (
        <ItemApproval
          key={opening}
          open={approving !== null}
          onClose={closeApproval}
          record={shown}
          decide={decide}
        />
      ) : null}
    </>
  );
}
