import { useI18n } from "@/i18n/provider";
import { TextField, type TextFieldProps } from "@/ui/TextField";
import type { FormProps } from "./auth-form";

type NameFieldProps = FormProps &
  Pick<TextFieldProps, "returnKeyType" | "submitBehavior" | "onSubmitEditing">;

export function NameField({ form, updateForm, ...field }: NameFieldProps) {
  const { t } = useI18n();
  return (
    <TextField
      {...field}
      label={t("app.auth.fullName")}
      placeholder={t("app.auth.fullNamePlaceholder")}
      autoComplete="name"
      textContentType="name"
      autoCapitalize="words"
      value={form.name}
      onChangeText={(name) => updateForm({ name })}
    />
  );
}
