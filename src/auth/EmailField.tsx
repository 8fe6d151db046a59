import { useI18n } from "@/i18n/provider";
import { TextField, type TextFieldProps } from "@/ui/TextField";
import type { FormProps } from "./auth-form";

type EmailFieldProps = FormProps &
  Pick<TextFieldProps, "ref" | "returnKeyType" | "submitBehavior" | "onSubmitEditing">;

export function EmailField({ form, updateForm, ...field }: EmailFieldProps) {
  const { t } = useI18n();
  return (
    <TextField
      {...field}
      label={t("app.auth.email")}
      placeholder={t("app.auth.emailPlaceholder")}
      keyboardType="email-address"
      autoComplete="email"
      textContentType="emailAddress"
      autoCapitalize="none"
      autoCorrect={false}
      isLeftToRight
      value={form.email}
      onChangeText={(email) => updateForm({ email: email.toLowerCase() })}
    />
  );
}
