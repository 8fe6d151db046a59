import { roleVariant, translatedOr } from "@/domain/staff/console-texts";
import type { DirectoryUser } from "@/domain/staff/records";
import { useDeleteSaUser, useSaCoaches, useSaUsers } from "@/hooks/staff/superadmin";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { Badge } from "@/ui/staff/Badge";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { DirectoryPage } from "../../directory/DirectoryPage";
import { RecordDeletion } from "../../directory/RecordDeletion";
import type { RecordSheetProps } from "../../directory/use-directory";
import { useAdminAccount } from "../../frame/admin-account";
import { dayText } from "../cells";
import { CoachDeletion } from "./CoachDeletion";
import { UserEditor } from "./UserEditor";

const columnsIn = (t: Translate, locale: string): DataTableColumn<DirectoryUser>[] => [
  { accessorKey: "name", header: t("users.colUser"), meta: { mobilePrimary: true } },
  { accessorKey: "email", header: t("users.colEmail") },
  { accessorKey: "phone", header: t("adminx.phone"), meta: { mobileHidden: true } },
  {
    accessorKey: "role",
    header: t("common.role"),
    cell: ({ row: { role = "" } }) => (
      <Badge variant={roleVariant[role]}>{translatedOr(t, `adminx.${role}`, role)}</Badge>
    ),
  },
  { id: "company", header: t("users.colCompany"), accessorFn: ({ company }) => company?.name ?? "" },
  {
    accessorKey: "createdAt",
    header: t("users.colJoined"),
    cell: ({ row }) => dayText(locale, row.createdAt),
  },
];

function AccountDeletion({ record: { id, name }, ...sheet }: RecordSheetProps<DirectoryUser>) {
  const { t } = useI18n();
  const deletion = useDeleteSaUser({ tellFailure: "adminx.deleteFailed" });
  return (
    <RecordDeletion
      {...sheet}
      id={id}
      message={t("adminx.deleteUserQ", { name: name ?? "" })}
      deletion={deletion}
    />
  );
}

/** Gets the number of clients from the list of coaches, the only one that has it. */
function CoachUserDeletion({ record, ...sheet }: RecordSheetProps<DirectoryUser>) {
  const { rows } = useSaCoaches({ soughtId: record.id });
  const { clientCount } = rows.find(({ id }) => id === record.id) ?? {};
  return <CoachDeletion {...sheet} record={{ ...record, clientCount }} />;
}

export const UserDeletion = (question: RecordSheetProps<DirectoryUser>) =>
  question.record.role === "coach" ? <CoachUserDeletion {...question} /> : <AccountDeletion {...question} />;

/** Everybody who has an account. */
export function SaUsers() {
  const { t, locale } = useI18n();
  const list = useSaUsers();
  const me = useAdminAccount().user?.id;
  return (
    <DirectoryPage
      {...list}
      countLine={(count) => t("users.allAcrossRoles", { count })}
      newLabel={t("users.newUser")}
      columns={columnsIn(t, locale)}
      filterKeys={["name", "email", "phone", "role"]}
      searchPlaceholder={t("users.searchPlaceholder")}
      editor={UserEditor}
      deletion={UserDeletion}
      // Superadmins can't delete themselves: nobody might be left to sign in here.
      canDelete={({ id }) => id !== me}
    />
  );
}
