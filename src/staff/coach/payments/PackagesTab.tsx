import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { numberOrZero } from "@/domain/numbers";
import { asArray, statsPayload } from "@/domain/replies";
import type { CoachPackage } from "@/domain/staff/records";
import { useQueryStatus } from "@/hooks/query-status";
import {
  useCoachPackages,
  useCoachRevenueOverview,
  useDeleteCoachPackage,
} from "@/hooks/staff/coach-dashboard";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { money } from "@/ui/forms/money";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { CoachLibraryTable } from "@/ui/staff/lists/CoachLibraryTable";
import type { LibraryColumn } from "@/ui/staff/lists/library-column";
import { StatusPill } from "@/ui/staff/lists/StatusPill";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { RevenueStrip } from "./RevenueStrip";

const columnsIn = (t: Translate): LibraryColumn<CoachPackage>[] => [
  {
    key: "popular",
    label: "",
    render: ({ isPopular }) =>
      isPopular ? <StatusPill tone="green" label={t("coach.payments.popular")} /> : null,
  },
  {
    key: "sessions",
    label: t("adminx.sessions"),
    sortValue: ({ sessions }) => numberOrZero(sessions),
    render: ({ sessions }) => t("adminx.sessionsN", { n: numberOrZero(sessions) }),
  },
  {
    key: "price",
    label: t("adminx.price"),
    sortValue: ({ price }) => numberOrZero(price),
    render: ({ price }) => money(price),
  },
];

/** The packages of sessions that a coach sells, and what they bring in. */
export function PackagesTab({ onEdit }: { onEdit: (one: CoachPackage) => void }) {
  const { t } = useI18n();
  const list = useCoachPackages();
  const overview = useCoachRevenueOverview();
  // Both together, so that one tap retries both.
  const { unread, failures, isRetrying, retry } = useQueryStatus({ list, overview });
  const packages = asArray(list.data);
  const { opened: deleting, open: askToDelete, close: closeQuestion } = useDisclosure<CoachPackage>();
  const { shown: deleted } = useRetainedValue(deleting);
  const remove = useDeleteCoachPackage({ tellFailure: true });

  return (
    <View className="gap-12">
      <RevenueStrip
        overview={unread.includes("overview") ? null : statsPayload(overview.data)}
        packageCount={packages.length}
        isFailed={failures.overview !== undefined}
        isRetrying={isRetrying}
        onRetry={retry}
      />
      <CoachLibraryTable
        icon="ph-package"
        rows={packages}
        loading={unread.includes("list") && !failures.list}
        loadError={failures.list ? failureText(failures.list, t("coach.payments.loadError")) : null}
        onRetry={retry}
        emptyMessage={t("coach.payments.empty")}
        searchPlaceholder={t("coach.payments.searchPlaceholder")}
        getTitle={({ name }) => name ?? ""}
        getSubtitle={({ description }) => description}
        getSearchText={({ name, description }) => `${name ?? ""} ${description ?? ""}`}
        columns={columnsIn(t)}
        onOpen={onEdit}
        getActions={(one) => [
          { key: "edit", label: t("edit"), icon: "ph-pencil-simple", onClick: () => onEdit(one) },
          {
            key: "delete",
            label: t("delete"),
            icon: "ph-trash",
            tone: "red",
            onClick: () => askToDelete(one),
          },
        ]}
      />
      <Text className="text-12 text-m-muted">{t("coach.payments.estimateNote")}</Text>
      <DeleteConfirmModal
        open={deleting !== null}
        onClose={closeQuestion}
        onConfirm={() => deleting && remove.mutate(deleting.id, { onSuccess: closeQuestion })}
        pending={remove.isPending}
        title={t("coach.payments.deleteTitle")}
        message={t("coach.payments.deleteConfirm", { name: deleted?.name ?? "" })}
      />
    </View>
  );
}
