import { asArray } from "@/domain/replies";
import type { FlaggedFood } from "@/domain/staff/ai-context";
import { parseLocalizedName } from "@/domain/staff/console-foods";
import { localized } from "@/domain/staff/console-texts";
import {
  useRecognitionStatus,
  useSaFlaggedFoods,
  useUpdateFlaggedFood,
} from "@/hooks/staff/food-recognition";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { DataTable } from "@/ui/staff/lists/DataTable";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { categoryText, dayText, reviewBadge } from "../cells";
import { useDecision } from "./use-decision";

/** The English name in every language of the app, as scans match that one. */
const nameOf = ({ name }: FlaggedFood): string => localized(parseLocalizedName(name)) || "—";

const columnsIn = (t: Translate, locale: string): DataTableColumn<FlaggedFood>[] => [
  { id: "title", header: t("adminx.name"), accessorFn: nameOf, meta: { mobilePrimary: true } },
  {
    accessorKey: "category",
    header: t("adminx.category"),
    cell: ({ row }) => categoryText(t, row.category),
  },
  {
    accessorKey: "flagReason",
    header: t("sa.aiContext.flagReason"),
    // In full, as these rows can't be opened.
    cell: ({ row }) => <Text className="shrink text-13">{row.flagReason}</Text>,
  },
  {
    accessorKey: "reviewStatus",
    header: t("adminx.status"),
    cell: ({ row }) => reviewBadge(t, row.reviewStatus),
  },
  {
    accessorKey: "flaggedAt",
    header: t("sa.aiContext.flaggedAt"),
    cell: ({ row }) => dayText(locale, row.flaggedAt),
  },
];

/** Foods of the library that were flagged for another review. */
export function FlaggedFoods() {
  const { t, locale } = useI18n();
  const list = useSaFlaggedFoods({ limit: 200 });
  const { isUnknown, isFailed, retry } = useRecognitionStatus(list);
  const review = useUpdateFlaggedFood();
  const decide = useDecision(list);
  const { opened: deleting, open: askToDelete, close: closeQuestion } = useDisclosure<FlaggedFood>();
  const { shown } = useRetainedValue(deleting);

  const remove = async (id: string) => {
    const outcome = await decide(id, () => review.mutateAsync({ id, action: "delete" }));
    if (outcome !== "waits") closeQuestion();
  };
  const actions: DataTableColumn<FlaggedFood> = {
    id: "actions",
    cell: ({ row }) => (
      <>
        <AdminIconButton
          icon="ph-bookmark-simple"
          label={t("sa.aiContext.keep")}
          isIrreversible
          onPress={() => void decide(row.id, () => review.mutateAsync({ id: row.id, action: "keep" }))}
        />
        <AdminIconButton icon="ph-trash" label={t("delete")} tone="danger" onPress={() => askToDelete(row)} />
      </>
    ),
  };
  return (
    <>
      <DataTable
        columns={[...columnsIn(t, locale), actions]}
        data={asArray(list.data)}
        loading={isUnknown && !isFailed}
        loadingMessage={t("loading")}
        loadError={isFailed ? t("dataTable.loadFailed") : null}
        onRetry={retry}
        emptyMessage={t("sa.aiContext.noFlaggedItems")}
        filterKeys={["category", "flagReason", "reviewStatus"]}
        searchPlaceholder={t("common.searchPlaceholder")}
      />
      {shown ? (
        <DeleteConfirmModal
          open={deleting !== null}
          onClose={closeQuestion}
          onConfirm={() => void remove(shown.id)}
          pending={review.isPending}
          locked={review.isPending}
          title={t("delete")}
          message={t("adminx.deleteFoodQ", { name: nameOf(shown) })}
        />
      ) : null}
    </>
  );
}
