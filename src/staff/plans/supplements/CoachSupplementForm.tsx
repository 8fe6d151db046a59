import {
  SUPPLEMENT_CATEGORY_OPTIONS,
  SUPPLEMENT_FORM_OPTIONS,
  SUPPLEMENT_TIMING_OPTIONS,
  supplementCategoryMeta,
} from "@/domain/nutrition/supplements";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { SelectField } from "@/ui/forms/SelectField";
import { AdminFieldGrid } from "@/ui/staff/AdminFieldGrid";
import { TextField, type TextFieldProps } from "@/ui/TextField";
import { isFigureWrong, SUPPLEMENT_FIGURES, type SupplementForm } from "./supplement-form";

type Field = keyof SupplementForm;

interface CoachSupplementFormProps {
  form: SupplementForm;
  setFormField: (field: Field, text: string) => void;
}

const CATEGORIES = SUPPLEMENT_CATEGORY_OPTIONS.map((value) => ({
  value,
  labelKey: supplementCategoryMeta(value).labelKey,
}));

/** The fields of a supplement that the catalogue lacks. */
export function CoachSupplementForm({ form, setFormField }: CoachSupplementFormProps) {
  const { t } = useI18n();
  const text = (field: Field, label: TextKey, props: Partial<TextFieldProps> = {}) => (
    <TextField
      key={field}
      size="small"
      label={t(label)}
      value={form[field]}
      onChangeText={(typed) => setFormField(field, typed)}
      {...props}
    />
  );
  const choice = (field: Field, label: TextKey, options: readonly { value: string; labelKey: TextKey }[]) => (
    <SelectField
      size="small"
      label={t(label)}
      value={form[field]}
      options={options.map(({ value, labelKey }) => ({ value, label: t(labelKey) }))}
      onChange={(value) => setFormField(field, value)}
    />
  );
  return (
    <>
      {text("name", "adminx.name", { placeholder: t("coach.planSupplements.myNamePlaceholder") })}
      {text("description", "coach.planSupplements.detailDescription", {
        multiline: true,
        minRows: 3,
        placeholder: t("coach.planSupplements.myDescriptionPlaceholder"),
      })}
      {choice("category", "adminx.category", CATEGORIES)}
      {text("brand", "adminx.brand", { placeholder: t("coach.planSupplements.myBrandPlaceholder") })}
      {text("dosage", "coach.supplements.dosage", {
        placeholder: t("coach.planSupplements.myDosagePlaceholder"),
      })}
      {choice("form", "coach.planSupplements.detailForm", SUPPLEMENT_FORM_OPTIONS)}
      {choice("timing", "coach.planSupplements.timing", SUPPLEMENT_TIMING_OPTIONS)}
      <AdminFieldGrid pair>
        {SUPPLEMENT_FIGURES.map((field) =>
          text(field, `adminx.${field}`, { numeric: true, error: isFigureWrong(form[field]) }),
        )}
      </AdminFieldGrid>
    </>
  );
}
