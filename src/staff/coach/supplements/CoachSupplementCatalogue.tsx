import { isBrowserOffline } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import type { Supplement } from "@/domain/nutrition/records";
import { supplementListFrom } from "@/domain/nutrition/supplements";
import { localizedName } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import { isColdListPending } from "@/hooks/query-status";
import { useDeleteSaSupplement, useSaSupplements } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { CoachLibraryTable } from "@/ui/staff/lists/CoachLibraryTable";
import { useDirectory } from "../../directory/use-directory";
import { useAdminFab } from "../../frame/screen-header";
import { CatalogueItemModal } from "./CatalogueItemModal";

type Item = Supplement & { id: string };

/** The supplements that the coaches of the team have created. Each coach can only change their own. */
export function CoachSupplementCatalogue() {
  const { t, locale } = useI18n();
  const myId = useCurrentUser()?.id;
  const list = useSaSupplements({ scope: "team", take: 100 });
  const rows = supplementListFrom(list.data).flatMap((row): Item[] =>
    row.id ? [{ ...row, id: row.id }] : [],
  );
  const { add, edit, askToDelete, editor, question } = useDirectory(rows);
  const open = (item: Item) => {
    // Another window may have changed the supplement. Untouched fields of the form follow this refetch.
    if (!isBrowserOffline()) void list.refetch({ cancelRefetch: false });
    edit(item);
  };
  const removal = useDeleteSaSupplement({
    tellFailure: "coach.planSupplements.myDeleteError",
  });
  const isOwn = ({ createdById }: Item) => Boolean(myId) && createdById === String(myId);
  const nameOf = ({ name }: Supplement) => localizedName(name, locale);

  useAdminFab({ label: t("coach.supplements.new"), onPress: add });
  return (
    <>
      <CoachLibraryTable
        icon="ph-pill"
        rows={rows}
        loading={isColdListPending(list, rows)}
        loadError={list.isError ? failureText(list.error, t("coach.planSupplements.loadError")) : null}
        onRetry={() => list.refetch()}
        emptyMessage={t("mobile.coachMobile.emptySupplements")}
        searchPlaceholder={t("coach.supplements.searchPlaceholder")}
        getTitle={nameOf}
        getSubtitle={({ brand }) => brand}
        getSearchText={(item) => [nameOf(item), item.brand, item.category].filter(Boolean).join(" ")}
        columns={[
          {
            key: "category",
            label: t("adminx.category"),
            sortValue: ({ category }) => category ?? "",
            format: ({ category }) => category,
          },
          {
            key: "dosage",
            label: t("coach.supplements.dosage"),
            sortValue: ({ dosage }) => dosage ?? "",
            format: ({ dosage }) => dosage,
          },
        ]}
        onOpen={open}
        canOpen={isOwn}
        getActions={(item) => [
          {
            key: "edit",
            label: t("edit"),
            icon: "ph-pencil-simple",
            tone: "amber",
            hidden: !isOwn(item),
            onClick: () => open(item),
          },
          {
            key: "delete",
            label: t("delete"),
            icon: "ph-trash",
            tone: "red",
            hidden: !isOwn(item),
            onClick: () => askToDelete(item),
          },
        ]}
      />
      {editor ? <CatalogueItemModal key={editor.key} {...editor.props} /> : null}
      {question ? (
        <DeleteConfirmModal
          open={question.props.open}
          onClose={question.props.onClose}
          onConfirm={() =>
            question.props.open &&
            removal.mutate(question.props.record.id, { onSuccess: question.props.onClose })
          }
          pending={removal.isPending}
          title={t("delete")}
          message={t("coach.supplements.deleteConfirm", { name: nameOf(question.props.record) })}
        />
      ) : null}
    </>
  );
}
