import { isBrowserOffline } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import { numberOrZero } from "@/domain/numbers";
import type { SupplementTemplate } from "@/domain/nutrition/records";
import { asArray, localizedName } from "@/domain/replies";
import { useDeleteSupplementTemplate, useSupplementTemplates } from "@/hooks/nutrition/plan-supplements";
import { isColdListPending } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { CoachLibraryTable } from "@/ui/staff/lists/CoachLibraryTable";
import { useDirectory } from "../../directory/use-directory";
import { useAdminFab } from "../../frame/screen-header";
import { SupplementTemplateDrawer } from "./SupplementTemplateDrawer";

type Template = SupplementTemplate & { id: string };

const NAMES_SHOWN = 3;

/** A coach's supplement plans for clients. */
export function CoachSupplementTemplates() {
  const { t, locale } = useI18n();
  const list = useSupplementTemplates();
  const rows = asArray(list.data).flatMap((row): Template[] => (row.id ? [{ ...row, id: row.id }] : []));
  const { add, edit, askToDelete, editor, question } = useDirectory(rows);
  const open = (template: Template) => {
    // Another window may have changed the template. Untouched fields of the form follow this refetch.
    if (!isBrowserOffline()) void list.refetch({ cancelRefetch: false });
    edit(template);
  };
  const removal = useDeleteSupplementTemplate({
    tellFailure: true,
  });
  const namesIn = ({ supplements }: Template) =>
    asArray(supplements)
      .map(({ supplement }) => localizedName(supplement?.name, locale))
      .filter(Boolean)
      .slice(0, NAMES_SHOWN)
      .join(", ");
  const sizeOf = ({ supplements }: Template) => asArray(supplements).length;
  const usesOf = ({ usageCount }: Template) => numberOrZero(usageCount);

  useAdminFab({ label: t("supplementPlan.templates.new"), onPress: add });
  return (
    <>
      <CoachLibraryTable
        icon="ph-pill"
        rows={rows}
        loading={isColdListPending(list, rows)}
        loadError={list.isError ? failureText(list.error, t("supplementPlan.templates.loadError")) : null}
        onRetry={() => list.refetch()}
        emptyMessage={t("mobile.coachMobile.emptySupplementTemplates")}
        searchPlaceholder={t("supplementPlan.templates.searchPlaceholder")}
        getTitle={({ name }) => name ?? ""}
        getSubtitle={(template) => namesIn(template) || template.description}
        columns={[
          {
            key: "entries",
            label: t("supplementPlan.templates.entries"),
            sortValue: sizeOf,
            format: (template) => t("mobile.coachMobile.supplementsCount", { count: sizeOf(template) }),
          },
          {
            key: "used",
            label: t("supplementPlan.templates.assigned"),
            sortValue: usesOf,
            format: (template) =>
              usesOf(template) === 0
                ? null
                : t("mobile.coachMobile.clientsCount", { count: usesOf(template) }),
          },
        ]}
        onOpen={open}
        getActions={(template) => [
          {
            key: "edit",
            label: t("edit"),
            icon: "ph-pencil-simple",
            tone: "amber",
            onClick: () => open(template),
          },
          {
            key: "delete",
            label: t("delete"),
            icon: "ph-trash",
            tone: "red",
            onClick: () => askToDelete(template),
          },
        ]}
      />
      {editor ? <SupplementTemplateDrawer key={editor.key} {...editor.props} /> : null}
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
          message={t("supplementPlan.templates.deleteConfirm", { name: question.props.record.name ?? "" })}
        />
      ) : null}
    </>
  );
}
