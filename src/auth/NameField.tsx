import { useI18n } from "@/i18n/provider";
import { TextField } from "@/ui/TextField";
import type { FormProps } from "./auth-form";

export function NameField({ form, updateForm }: FormProps) {
  const { t } = useI18n();
  return (
    <TextField
      label={t("app.auth.fullName")}
      placeholder={t("app.auth.fullNamePlaceholder")}
      autoComplete="name"
      textContentType="name"
      value={form.name}
      onChangeText={(name) => updateForm({ name })}
    />
  );
}
