import { View } from "react-native";
import type { DirectoryCoach } from "@/domain/staff/records";
import { useSaCoaches } from "@/hooks/staff/superadmin";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { Badge } from "@/ui/staff/Badge";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { Text } from "@/ui/Text";
import { DirectoryPage } from "../../directory/DirectoryPage";
import { CoachDeletion } from "./CoachDeletion";
import { CoachEditor } from "./CoachEditor";

const OwnerName = ({ name, label }: { name: string; label: string }) => (
  <View className="flex-row items-center gap-6">
    <Text
      numberOfLines={1}
      className="shrink font-semibold text-15 text-m-text"
      style={{ textAlign: ALIGN_TO_START }}
    >
      {name}
    </Text>
    <Badge variant="accent" className="shrink-0">
      {label}
    </Badge>
  </View>
);

const columnsIn = (t: Translate): DataTableColumn<DirectoryCoach>[] => [
  {
    accessorKey: "name",
    header: t("adminx.coachName"),
    cell: ({ row: { name, isCompanyOwner } }) =>
      isCompanyOwner ? <OwnerName name={name ?? ""} label={t("sa.coachList.owner")} /> : (name ?? ""),
    meta: { mobilePrimary: true },
  },
  { accessorKey: "email", header: t("users.colEmail") },
  { id: "company", header: t("users.colCompany"), accessorFn: ({ company }) => company?.name },
  { accessorKey: "specialization", header: t("sa.coachList.specialization") },
  { id: "clientCount", header: t("sa.coachList.clients"), accessorFn: ({ clientCount }) => clientCount ?? 0 },
  {
    id: "activeClientCount",
    header: t("sa.coachList.activeClients"),
    accessorFn: ({ activeClientCount }) => activeClientCount ?? 0,
    cell: ({ value }) => {
      const text = `${value} ${t("sa.coachList.activeClients")}`;
      return <Badge variant={Number(value) > 0 ? "accent" : "neutral"}>{text}</Badge>;
    },
  },
];

/** All coaches of the platform. */
export function SaCoaches() {
  const { t } = useI18n();
  const list = useSaCoaches();
  return (
    <DirectoryPage
      {...list}
      countLine={(count) => t("sa.coachList.subtitle", { count })}
      newLabel={t("sa.coachList.newCoach")}
      columns={columnsIn(t)}
      filterKeys={["name", "email", "specialization"]}
      searchPlaceholder={t("sa.coachList.searchPlaceholder")}
      editor={CoachEditor}
      deletion={CoachDeletion}
    />
  );
}
