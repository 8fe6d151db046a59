import type { Supplement } from "@/domain/nutrition/records";
import { localized, translatedOr } from "@/domain/staff/console-texts";
import { useAllSaSupplements, useDeleteSaSupplement } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { DirectoryPage } from "../../../directory/DirectoryPage";
import { RecordDeletion } from "../../../directory/RecordDeletion";
import type { RecordSheetProps } from "../../../directory/use-directory";
import { statusBadge } from "../../cells";
import { SupplementEditor } from "./SupplementEditor";

type NamedSupplement = Supplement & { displayName: string };

const columnsIn = (t: Translate): DataTableColumn<NamedSupplement>[] => [
  { accessorKey: "displayName", header: t("adminx.name"), meta: { mobilePrimary: true } },
  { accessorKey: "brand", header: t("adminx.brand") },
  {
    accessorKey: "category",
    header: t("adminx.category"),
    cell: ({ row: { category } }) =>
      category ? translatedOr(t, `adminx.supplementCategory.${category}`, category) : "—",
  },
  {
    accessorKey: "status",
    header: t("adminx.status"),
    cell: ({ row }) => statusBadge(t, row.status),
  },
];

function SupplementDeletion({ record, ...sheet }: RecordSheetProps<NamedSupplement>) {
  const { t } = useI18n();
  const deletion = useDeleteSaSupplement({ tellFailure: true });
  return (
    <RecordDeletion
      {...sheet}
      id={record.id}
      message={t("adminx.deleteSupplementQ", { name: record.displayName })}
      deletion={deletion}
    />
  );
}

/** The supplements that everybody can choose from. */
export function SaSupplements() {
  const { t, locale } = useI18n();
  const list = useAllSaSupplements();
  const { supplements = [], total } = list.data?.data ?? {};
  return (
    <DirectoryPage
      list={list}
      rows={supplements.map((one) => ({ ...one, displayName: localized(one.name, locale) || "—" }))}
      total={total}
      countLine={(n) => t("adminx.totalItems", { n })}
      newLabel={t("adminx.newSupplement")}
      columns={columnsIn(t)}
      // `name` has all languages, unlike `displayName`.
      filterKeys={["name", "brand", "category", "status"]}
      searchPlaceholder={t("common.searchPlaceholder")}
      editor={SupplementEditor}
      deletion={SupplementDeletion}
    />
  );
}
