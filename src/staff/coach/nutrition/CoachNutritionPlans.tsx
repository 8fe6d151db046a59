import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { isLostConnection } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import { numberFormatFor } from "@/domain/formatters";
import { type CalculatorForm, createFormFromTemplate } from "@/domain/nutrition/calculator-form";
import { templateListKcal, templateMealCount } from "@/domain/nutrition/plan-week";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { asArray, localizedName, unwrap } from "@/domain/replies";
import { createdIdOf } from "@/hooks/core/created-id";
import { useCurrentUser } from "@/hooks/me";
import {
  TEMPLATE_LIBRARY,
  useChangeTemplateOnServer,
  useCreatePlanTemplate,
  useDeletePlanTemplate,
  usePlanTemplates,
} from "@/hooks/nutrition/plan-templates";
import { templateDrafts, templateForm } from "@/hooks/nutrition/template-drafts";
import { queueSave } from "@/hooks/nutrition/template-queue";
import { isColdListPending } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { CoachNutritionCreateModal } from "@/nutrition/plans/CoachNutritionCreateModal";
import { toast } from "@/ui/notices/toast";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";
import { CoachLibraryTable, type CoachLibraryTableProps } from "@/ui/staff/lists/CoachLibraryTable";
import { useCoachTableSort } from "@/ui/staff/lists/table-sort";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { useAdminFab } from "../../frame/screen-header";
import { CoachNutritionTemplateDetail } from "./CoachNutritionTemplateDetail";
import { SaveFailed } from "./SaveFailed";
import { newTemplate, withSettings } from "./template-settings";

/** A coach's templates for a week of meals. An opened one replaces the list. */
export function CoachNutritionPlans() {
  const [opened, setOpened] = useState<OpenedTemplate | null>(null);
  const search = useState("");
  const order = useCoachTableSort("title");
  return opened ? (
    <CoachNutritionTemplateDetail
      key={opened.id}
      templateId={opened.id}
      made={opened.made}
      onBack={() => setOpened(null)}
    />
  ) : (
    <TemplateLibrary search={search} order={order} onOpen={setOpened} />
  );
}

interface OpenedTemplate {
  id: string;
  /** The response that created it: a long list may not contain the new template. */
  made?: NutritionPlan | null;
}

interface TemplateRow {
  id: string;
  name: string;
  kcal: number;
  mealCount: number;
}

/** `search` and `order` are kept while a template is open. */
interface TemplateLibraryProps extends Pick<CoachLibraryTableProps<TemplateRow>, "search" | "order"> {
  onOpen: (template: OpenedTemplate) => void;
}

function TemplateLibrary({ search, order, onOpen }: TemplateLibraryProps) {
  const { t, locale, isRtl } = useI18n();
  const client = useQueryClient();
  const owner = String(useCurrentUser()?.id ?? "");
  // Somebody may have changed a template on another device.
  const list = usePlanTemplates(TEMPLATE_LIBRARY, {
    refetchOnMount: "always",
    refetchOnWindowFocus: "always",
  });
  const drafts = templateDrafts.useValue();
  const create = useCreatePlanTemplate({ tellFailure: "coach.nutrition.saveError" });
  const change = useChangeTemplateOnServer({
    tellFailure: "coach.nutrition.saveError",
    // The change may have arrived all the same.
    onError: () => void list.refetch(),
  });
  const { opened: form, open: openForm, close: closeForm } = useDisclosure<{ edited: TemplateRow | null }>();
  const { opened: deleted, open: askToDelete, close: closeQuestion } = useDisclosure<TemplateRow>();
  const removal = useDeletePlanTemplate({
    tellFailure: true,
  });
  const seeded = useRetainedValue(form).shown?.edited;
  const asked = useRetainedValue(deleted).shown;

  const templates = asArray(list.data);
  const shownAs = (template: NutritionPlan) => drafts.get(template.id ?? "")?.form ?? template;
  // The list is sorted by these, so they are worked out once.
  const rows = templates.map((template): TemplateRow => {
    const shown = shownAs(template);
    return {
      id: template.id ?? "",
      name: localizedName(shown.name, locale),
      kcal: templateListKcal(shown),
      mealCount: templateMealCount(shown),
    };
  });
  const templateOf = (id: string, among = templates) => among.find((template) => template.id === id);
  const seedOf = (id: string) => {
    const template = templateOf(id);
    return template && createFormFromTemplate(shownAs(template));
  };

  /** Refetches a template before a change: it is saved as a whole, and another window may have added to it. */
  const readTemplate = async (id: string) => {
    const { data, error } = await list.refetch({ cancelRefetch: false });
    const read = templateForm(templateOf(id, asArray(data)) ?? {});
    if (!error && read?.id) return read;
    const missing = t(error ? "coach.nutrition.loadError" : "coach.nutrition.templateNotFound");
    toast.error(isLostConnection(error) ? t("findCoach.offline") : failureText(error, missing));
    throw error ?? new Error(missing);
  };
  const submit = async (typed: CalculatorForm) => {
    if (form?.edited) {
      const { id } = form.edited;
      const read = drafts.get(id)?.form ?? (await readTemplate(id));
      await change.mutateAsync({ id, owner, read, change: withSettings(typed, t) });
      closeForm();
    } else {
      const answer = await create.mutateAsync(newTemplate(typed, t));
      const id = createdIdOf(answer);
      if (closeForm() && id) onOpen({ id, made: unwrap(answer) });
    }
  };

  useAdminFab({ label: t("coach.nutrition.newTemplate"), onPress: () => openForm({ edited: null }) });
  return (
    <>
      {rows.map(({ id, name }) => {
        const error = drafts.get(id)?.error;
        return error ? (
          <SaveFailed key={id} name={name} error={error} onRetry={() => void queueSave(client, id)} />
        ) : null;
      })}
      <CoachLibraryTable
        icon="ph-fork-knife"
        rows={rows}
        loading={isColdListPending(list, rows)}
        loadError={list.isError ? failureText(list.error, t("coach.nutrition.loadError")) : null}
        onRetry={() => list.refetch()}
        emptyMessage={t("mobile.coachMobile.emptyMeals")}
        search={search}
        order={order}
        searchPlaceholder={t("coach.nutrition.searchPlaceholder")}
        getTitle={({ name }) => name}
        columns={[
          {
            key: "kcal",
            label: t("coach.nutrition.kcal"),
            sortValue: ({ kcal }) => kcal,
            format: ({ kcal }) =>
              kcal > 0
                ? t("mobile.coachMobile.kcalValue", { value: numberFormatFor(locale).format(kcal) })
                : null,
          },
          {
            key: "meals",
            label: t("coach.nutrition.meals"),
            sortValue: ({ mealCount }) => mealCount,
            format: ({ mealCount }) => t("mobile.coachMobile.mealsCount", { count: mealCount }),
          },
        ]}
        onOpen={({ id }) => onOpen({ id })}
        getActions={(row) => [
          {
            key: "open",
            label: t("coach.nutrition.see"),
            icon: isRtl ? "ph-arrow-left" : "ph-arrow-right",
            onClick: () => onOpen({ id: row.id }),
          },
          {
            key: "edit",
            label: t("edit"),
            icon: "ph-pencil-simple",
            onClick: () => openForm({ edited: row }),
          },
          {
            key: "delete",
            label: t("delete"),
            icon: "ph-trash",
            tone: "red",
            onClick: () => askToDelete(row),
          },
        ]}
      />
      <CoachNutritionCreateModal
        open={form !== null}
        onClose={closeForm}
        mode={seeded ? "edit" : "create"}
        seedForm={seeded ? seedOf(seeded.id) : null}
        seedKey={seeded?.id ?? "create"}
        existingTemplateNames={rows.map(({ name }) => name).filter(Boolean)}
        onSubmit={submit}
        pending={create.isPending || change.isPending}
      />
      <DeleteConfirmModal
        open={deleted !== null}
        onClose={closeQuestion}
        onConfirm={() => deleted && removal.mutate(deleted.id, { onSuccess: closeQuestion })}
        pending={removal.isPending}
        title={t("coach.nutrition.deleteTitle")}
        message={t("coach.nutrition.deleteConfirm", { name: asked?.name ?? "" })}
      />
    </>
  );
}
