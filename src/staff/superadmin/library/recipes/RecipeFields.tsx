import { RECIPE_VALUES, type SaRecipeForm } from "@/domain/staff/console-recipes";
import { useI18n } from "@/i18n/provider";
import { AdminFieldGrid } from "@/ui/staff/AdminFieldGrid";
import { TextField } from "@/ui/TextField";

type Field = keyof SaRecipeForm;

const TEXTS = [
  ["title", "recipes.fTitle"],
  ["description", "recipes.fDescription"],
  ["category", "recipes.fCategory"],
  ["difficulty", "recipes.fDifficulty"],
  ["cuisine", "recipes.fCuisine"],
] as const;

const LISTS = [
  ["ingredientsText", "recipes.fIngredients"],
  ["instructionsText", "recipes.fInstructions"],
] as const;

interface RecipeFieldsProps {
  fields: SaRecipeForm;
  change: (typed: Partial<SaRecipeForm>) => void;
  /** Numbers that can't be read. */
  unreadable: ReadonlySet<Field>;
}

/** The fields of a recipe. */
export function RecipeFields({ fields, change, unreadable }: RecipeFieldsProps) {
  const { t } = useI18n();
  const typed = (field: Field) => ({
    value: fields[field],
    onChangeText: (text: string) => change({ [field]: text }),
    autoComplete: "off" as const,
  });
  const number = (field: Field) => ({
    ...typed(field),
    numeric: true,
    error: unreadable.has(field) && t("coach.settings.notANumber"),
  });
  return (
    <>
      {TEXTS.map(([field, label]) => (
        <TextField key={field} {...typed(field)} label={t(label)} />
      ))}
      <AdminFieldGrid pair>
        <TextField key="servings" {...number("servings")} label={t("recipes.fServings")} />
        {RECIPE_VALUES.map((field) => (
          <TextField key={field} {...number(field)} label={t(`adminx.${field}`)} />
        ))}
      </AdminFieldGrid>
      {LISTS.map(([field, label]) => (
        <TextField key={field} {...typed(field)} label={t(label)} multiline minRows={6} />
      ))}
    </>
  );
}
