import { SHORTEST_NEW_PASSWORD } from "@/domain/staff/client-form";
import { useI18n } from "@/i18n/provider";
import { TextField } from "@/ui/TextField";

interface AccountForm {
  name: string;
  email: string;
  password: string;
}

/** For an existing account, an empty password keeps the old one. */
export const canSaveAccount = ({ name, email, password }: AccountForm, isNew: boolean): boolean =>
  name.trim() !== "" &&
  email.trim() !== "" &&
  (password === "" ? !isNew : password.length >= SHORTEST_NEW_PASSWORD);

interface FieldsProps {
  fields: AccountForm;
  change: (typed: Partial<AccountForm>) => void;
}

export function PasswordField({ fields, change, isNew }: FieldsProps & { isNew: boolean }) {
  const { t } = useI18n();
  const { password } = fields;
  const isShort = password !== "" && password.length < SHORTEST_NEW_PASSWORD;
  return (
    <TextField
      label={t(isNew ? "auth.password" : "auth.resetPassword")}
      value={password}
      onChangeText={(typed) => change({ password: typed })}
      secureTextEntry
      revealable
      autoCapitalize="none"
      autoComplete="new-password"
      isLeftToRight
      error={isShort}
      helperText={isNew || isShort ? t("app.auth.newPasswordPlaceholder") : t("adminx.leaveBlankKeep")}
    />
  );
}
