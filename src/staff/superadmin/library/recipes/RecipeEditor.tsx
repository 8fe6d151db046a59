import { useState } from "react";
import type { Recipe } from "@/domain/nutrition/records";
import { unwrap } from "@/domain/replies";
import { changedRecipe, newRecipe, recipeToForm, unreadableInRecipe } from "@/domain/staff/console-recipes";
import { useRecordForm } from "@/hooks/record-form";
import { useCreateSaRecipe, useSaRecipe, useUpdateSaRecipe } from "@/hooks/staff/catalogue";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { CircularProgress } from "@/ui/CircularProgress";
import { LoadFailed } from "@/ui/LoadFailed";
import { EditorSheet } from "../../../directory/EditorSheet";
import type { EditorProps } from "../../../directory/use-directory";
import { useSaving } from "../../../directory/use-saving";
import { RecipeFields } from "./RecipeFields";

/** The complete recipe, fetched after opening: its ingredients and steps are only saved as a whole. */
function useWholeRecipe(id: string | undefined, isOpen: boolean) {
  const [openedAt] = useState(now);
  const query = useSaRecipe(id, { enabled: isOpen && Boolean(id) });
  const isFresh = query.dataUpdatedAt >= openedAt;
  return {
    recipe: isFresh ? unwrap(query.data) : null,
    isFailed: !isFresh && query.isError,
    retry: () => query.refetch({ cancelRefetch: false }),
  };
}

/** Adds a recipe to the library, or corrects one. */
export function RecipeEditor({ record: listed, ...sheet }: EditorProps<Recipe>) {
  const { t, locale } = useI18n();
  const id = listed?.id;
  const { recipe, isFailed, retry } = useWholeRecipe(id, sheet.open);
  const stored = recipe && recipeToForm(recipe, locale);
  const form = useRecordForm(stored, recipeToForm({}, locale));
  const { fields, change } = form;
  const unreadable = unreadableInRecipe(fields, stored);
  const create = useCreateSaRecipe();
  const update = useUpdateSaRecipe();
  const { isSaving, save } = useSaving(sheet);
  const isReady = !id || recipe !== null;

  const send = () =>
    form.send({
      make: (all) => create.mutateAsync(newRecipe(all)),
      change: (changes) =>
        update.mutateAsync({ id: id ?? "", ...changedRecipe(fields, changes, recipe ?? {}, locale) }),
    });
  const placeholder = isFailed ? (
    <LoadFailed text={t("recipes.recipeLoadFailed")} onRetry={retry} />
  ) : (
    <CircularProgress className="self-center" />
  );
  return (
    <EditorSheet
      {...sheet}
      full
      title={t(id ? "recipes.editRecipe" : "recipes.addRecipe")}
      canSave={isReady && fields.title.trim() !== "" && unreadable.size === 0}
      isChanged={form.isChanged}
      isSaving={isSaving}
      onSave={() => save(send)}
    >
      {isReady ? <RecipeFields fields={fields} change={change} unreadable={unreadable} /> : placeholder}
    </EditorSheet>
  );
}
