import { useRef } from "react";
import type { TextInput } from "react-native";
import { useI18n } from "@/i18n/provider";
import { AuthHeader } from "@/ui/sign-in/AuthHeader";
import { AuthShell } from "@/ui/sign-in/AuthShell";
import { BarGhostButton } from "@/ui/sign-in/BarGhostButton";
import { BarPillButton } from "@/ui/sign-in/BarPillButton";
import { BrandBar } from "@/ui/sign-in/BrandBar";
import { TextField } from "@/ui/TextField";
import { AuthTitle } from "./AuthTitle";
import type { FormProps } from "./auth-form";
import { FormError } from "./FormError";
import { LinkButton } from "./LinkButton";
import { PasswordInput } from "./PasswordInput";
import { useAccountCheck } from "./use-account-check";

interface LoginFormProps extends FormProps {
  loading: boolean;
  error: string;
  onSubmit: () => void;
  onForgot: () => void;
  onBack: () => void;
}

export function LoginForm({ form, updateForm, loading, error, onSubmit, onForgot, onBack }: LoginFormProps) {
  const { t } = useI18n();
  const password = useRef<TextInput>(null);
  const account = useAccountCheck(form.identifier);
  const accountText = {
    found: t("app.auth.accountFound"),
    missing: t("app.auth.errors.accountNotFound"),
    // A blank reserves the line, so that nothing moves when the response comes.
    idle: " ",
    checking: " ",
  }[account];

  return (
    <AuthShell
      animateKey="login"
      withLocaleSwitcher
      header={<AuthHeader />}
      footer={
        <BrandBar
          start={
            <BarGhostButton startIcon="back" disabled={loading} onPress={onBack}>
              {t("app.auth.back")}
            </BarGhostButton>
          }
          end={
            <BarPillButton disabled={loading} onPress={onSubmit} testID="sign-in-submit">
              {t(loading ? "app.auth.signingIn" : "app.auth.signIn")}
            </BarPillButton>
          }
        />
      }
    >
      {/* An error takes the hint's place: in Arabic, both would push the last link out of view on a common phone. */}
      <AuthTitle title={t("app.auth.loginTitle")} hint={error ? undefined : t("app.auth.loginHint")} />
      <FormError>{error}</FormError>
      <TextField
        testID="sign-in-name"
        label={t("app.auth.usernameOrEmail")}
        placeholder={t("app.auth.usernameOrEmailPlaceholder")}
        value={form.identifier}
        onChangeText={(identifier) => updateForm({ identifier: identifier.toLowerCase() })}
        error={account === "missing"}
        helperText={accountText}
        keyboardType="email-address"
        autoComplete="username"
        textContentType="username"
        autoCapitalize="none"
        autoCorrect={false}
        isLeftToRight
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => password.current?.focus()}
      />
      <PasswordInput
        ref={password}
        testID="sign-in-password"
        label={t("app.auth.password")}
        placeholder={t("app.auth.passwordPlaceholder")}
        value={form.password}
        onChangeText={(value) => updateForm({ password: value })}
        returnKeyType="go"
        onSubmitEditing={onSubmit}
      />
      <LinkButton align="end" onPress={onForgot}>
        {t("app.auth.forgotLink")}
      </LinkButton>
    </AuthShell>
  );
}
