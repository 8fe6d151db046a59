import { View } from "react-native";
import type { TrainingForm } from "@/domain/training/training-form";
import { useI18n } from "@/i18n/provider";
import { TextField } from "@/ui/TextField";

export type MetaField = "name" | "durationWeeks" | "daysPerWeek" | "description";

interface TrainingPlanDetailsProps {
  form: TrainingForm;
  namePlaceholder?: string;
  showNameError: boolean;
  onNameLeft: () => void;
  onUpdateMeta: (field: MetaField, text: string) => void;
}

/** Name, duration, days per week and description of a workout. */
export function TrainingPlanDetails({
  form,
  namePlaceholder,
  showNameError,
  onNameLeft,
  onUpdateMeta,
}: TrainingPlanDetailsProps) {
  const { t } = useI18n();
  const fieldOf = (field: MetaField) => ({
    size: "small" as const,
    value: form[field],
    onChangeText: (text: string) => onUpdateMeta(field, text),
  });
  return (
    <View className="gap-12">
      <TextField
        {...fieldOf("name")}
        label={t("plans.editor.nameLabel")}
        placeholder={namePlaceholder ?? t("plans.editor.namePlaceholder")}
        error={showNameError && t("plans.editor.nameRequired")}
        onBlur={onNameLeft}
      />
      <View className="flex-row gap-12">
        <TextField
          {...fieldOf("durationWeeks")}
          numeric
          decimal={false}
          label={t("plans.editor.weeksLabel")}
          className="min-w-0 flex-1"
        />
        <TextField
          {...fieldOf("daysPerWeek")}
          numeric
          decimal={false}
          label={t("plans.editor.daysLabel")}
          className="min-w-0 flex-1"
        />
      </View>
      <TextField
        {...fieldOf("description")}
        multiline
        minRows={4}
        label={t("plans.editor.descriptionLabel")}
        placeholder={t("plans.editor.descriptionPlaceholder")}
      />
    </View>
  );
}
