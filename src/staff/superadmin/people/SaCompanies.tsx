import type { DirectoryCompany } from "@/domain/staff/records";
import { useDeleteSaCompany, useSaCompanies } from "@/hooks/staff/superadmin";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { CompanyDeleteDialog } from "@/ui/staff/CompanyDeleteDialog";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { DirectoryPage } from "../../directory/DirectoryPage";
import type { RecordSheetProps } from "../../directory/use-directory";
import { CompanyEditor } from "./CompanyEditor";

const columnsIn = (t: Translate): DataTableColumn<DirectoryCompany>[] => [
  { accessorKey: "name", header: t("users.colCompany"), meta: { mobilePrimary: true } },
  { id: "owner", header: t("sa.coachList.owner"), accessorFn: ({ owner }) => owner?.name },
  { accessorKey: "email", header: t("users.colEmail") },
  { accessorKey: "phone", header: t("adminx.phone"), meta: { mobileHidden: true } },
  // With a label, as a row may show the number without the column's name.
  {
    id: "coachCount",
    accessorFn: ({ coachCount }) => coachCount ?? 0,
    cell: ({ value }) => `${t("sa.coaches")} ${value}`,
  },
  {
    id: "clientCount",
    accessorFn: ({ clientCount }) => clientCount ?? 0,
    cell: ({ value }) => t("adminx.clientsN", { n: Number(value) }),
  },
];

function CompanyDeletion({ record: company, ...sheet }: RecordSheetProps<DirectoryCompany>) {
  const { mutate, isPending } = useDeleteSaCompany({ tellFailure: true });
  return (
    <CompanyDeleteDialog
      {...sheet}
      company={company}
      isDeleting={isPending}
      onConfirm={(confirmName) =>
        company.id && mutate({ id: company.id, confirmName }, { onSuccess: sheet.onClose })
      }
    />
  );
}

/** Every company on the platform. */
export function SaCompanies() {
  const { t } = useI18n();
  const list = useSaCompanies();
  return (
    <DirectoryPage
      {...list}
      countLine={(n) => t("adminx.companiesN", { n })}
      newLabel={t("adminx.newCompany")}
      columns={columnsIn(t)}
      filterKeys={["name", "email", "phone"]}
      searchPlaceholder={t("users.searchPlaceholder")}
      editor={CompanyEditor}
      deletion={CompanyDeletion}
    />
  );
}
