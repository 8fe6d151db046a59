import type { Recipe } from "@/domain/nutrition/records";
import { translatedOr } from "@/domain/staff/console-texts";
import { useDeleteSaRecipe, useSaRecipes, useSetSaRecipeStatus } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { DirectoryPage } from "../../../directory/DirectoryPage";
import { RecordDeletion } from "../../../directory/RecordDeletion";
import type { RecordSheetProps } from "../../../directory/use-directory";
import { useAdminRouteParams } from "../../../frame/route-params";
import { statusBadge } from "../../cells";
import { StatusActions } from "../../StatusActions";
import { SaLibraryQueueSwitch } from "../SaLibraryQueueSwitch";
import { useReview } from "../use-review";
import { RecipeEditor } from "./RecipeEditor";

const columnsIn = (t: Translate): DataTableColumn<Recipe>[] => [
  { accessorKey: "title", header: t("adminx.name"), meta: { mobilePrimary: true } },
  { accessorKey: "category", header: t("adminx.category") },
  {
    accessorKey: "difficulty",
    header: t("recipes.fDifficulty"),
    cell: ({ row: { difficulty } }) =>
      difficulty ? translatedOr(t, `exercises.levels.${difficulty}`, difficulty) : "—",
  },
  {
    accessorKey: "calories",
    header: t("adminx.calories"),
    // With its unit, as a row without a category shows the figure without the column's name.
    cell: ({ row: { calories } }) => `${calories} ${t("app.recipeSheet.kcal")}`,
  },
  {
    accessorKey: "status",
    header: t("adminx.status"),
    cell: ({ row }) => statusBadge(t, row.status),
  },
];

function RecipeDeletion({ record: { id, title }, ...sheet }: RecordSheetProps<Recipe>) {
  const { t } = useI18n();
  const deletion = useDeleteSaRecipe({ tellFailure: true });
  return (
    <RecordDeletion
      {...sheet}
      id={id}
      title={t("recipes.deleteTitle")}
      message={t("adminx.deleteRecipeQ", { name: title ?? "" })}
      deletion={deletion}
    />
  );
}

/** The recipes that everybody finds, or those that wait for review. */
export function SaRecipes() {
  const { t } = useI18n();
  const isPendingOnly = useAdminRouteParams().pending === "1";
  const list = useSaRecipes(isPendingOnly);
  const { isBusy, approve, reject } = useReview(useSetSaRecipeStatus({ tellFailure: true }).mutateAsync);
  return (
    <DirectoryPage
      {...list}
      countLine={(n) => t(isPendingOnly ? "adminx.pendingReview" : "adminx.totalItems", { n })}
      newLabel={t("recipes.addRecipe")}
      columns={columnsIn(t)}
      filterKeys={["title", "category", "difficulty", "status"]}
      searchPlaceholder={t("recipes.searchPlaceholder")}
      emptyMessage={t("recipes.none")}
      editor={RecipeEditor}
      deletion={RecipeDeletion}
      rowActions={(recipe) =>
        recipe.status === "pending" ? (
          <StatusActions
            status={recipe.status}
            isBusy={isBusy(recipe.id ?? "")}
            onApprove={() => recipe.id && approve(recipe.id)}
            onReject={() => recipe.id && reject(recipe.id)}
            t={t}
          />
        ) : null
      }
    >
      <SaLibraryQueueSwitch isPendingOnly={isPendingOnly} />
    </DirectoryPage>
  );
}
