import { FOOD_SOURCES, FOOD_VALUES, type SaFoodForm } from "@/domain/staff/console-foods";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { SelectField } from "@/ui/forms/SelectField";
import { AdminFieldGrid } from "@/ui/staff/AdminFieldGrid";
import { TextField } from "@/ui/TextField";

type Field = keyof SaFoodForm;

const TEXTS: readonly { field: Field; label: TextKey; language?: string; placeholder?: string }[] = [
  { field: "nameEn", label: "adminx.name", language: "EN" },
  { field: "nameAr", label: "adminx.name", language: "AR" },
  { field: "nameDe", label: "adminx.name", language: "DE" },
  { field: "category", label: "adminx.category" },
  { field: "brandName", label: "adminx.brand" },
  { field: "barcode", label: "adminx.barcode" },
  { field: "imageUrl", label: "adminx.imageUrl" },
  { field: "locale", label: "adminx.locale", placeholder: "multi" },
  { field: "dietaryType", label: "adminx.dietaryType", placeholder: "halal" },
];

interface FoodFieldsProps {
  fields: SaFoodForm;
  change: (typed: Partial<SaFoodForm>) => void;
  /** Numbers that can't be read. */
  unreadable: ReadonlySet<Field>;
  disabled: boolean;
}

/** Everything that the library keeps of a food. Its values are those of one serving. */
export function FoodFields({ fields, change, unreadable, disabled }: FoodFieldsProps) {
  const { t } = useI18n();
  const typed = (field: Field) => ({
    value: fields[field],
    onChangeText: (text: string) => change({ [field]: text }),
    disabled,
  });
  const number = (field: Field) => ({
    ...typed(field),
    numeric: true,
    error: unreadable.has(field) && t("coach.settings.notANumber"),
  });
  return (
    <>
      {TEXTS.map(({ field, label, language, placeholder }) => (
        <TextField
          key={field}
          {...typed(field)}
          label={language ? `${t(label)} (${language})` : t(label)}
          placeholder={placeholder}
          autoComplete="off"
          autoCapitalize={field === "imageUrl" ? "none" : undefined}
          isLeftToRight={field === "imageUrl" || field === "barcode"}
        />
      ))}
      <SelectField
        label={t("adminx.sourceType")}
        value={fields.sourceType}
        onChange={(sourceType) => change({ sourceType })}
        // Includes the stored source, even if it isn't among the usual ones.
        options={[...new Set([...FOOD_SOURCES, fields.sourceType])].map((source) => ({
          value: source,
          label: source,
        }))}
        disabled={disabled}
      />
      <TextField
        {...typed("keywords")}
        label={t("adminx.keywords")}
        helperText={t("sa.aiContext.keywordsMatchHint")}
        autoComplete="off"
      />
      <AdminFieldGrid pair>
        <TextField key="size" {...number("servingSize")} label={t("adminx.servingSize")} />
        <TextField key="unit" {...typed("servingUnit")} label={t("adminx.servingUnit")} />
        {FOOD_VALUES.map((field) => (
          <TextField key={field} {...number(field)} label={t(`adminx.${field}`)} />
        ))}
      </AdminFieldGrid>
    </>
  );
}
