import { useLocalSearchParams } from "expo-router";
import { useRef, useState } from "react";
import { type TextInput, View } from "react-native";
import { failureCode, isLostConnection } from "@/data/device/failure-kinds";
import { resetToEntry } from "@/frame/navigation";
import { useI18n } from "@/i18n/provider";
import { lockedWhile } from "@/ui/locked-while";
import { toast } from "@/ui/notices/toast";
import { AuthHeader } from "@/ui/sign-in/AuthHeader";
import { AuthShell } from "@/ui/sign-in/AuthShell";
import { BarGhostButton } from "@/ui/sign-in/BarGhostButton";
import { BarPillButton } from "@/ui/sign-in/BarPillButton";
import { BrandBar } from "@/ui/sign-in/BrandBar";
import { AuthTitle } from "./AuthTitle";
import { authErrorMessage } from "./auth-error-message";
import { MIN_PASSWORD } from "./auth-form";
import { resetPassword } from "./auth-service";
import { FormError } from "./FormError";
import { PasswordInput } from "./PasswordInput";
import { useFormError } from "./use-form-error";

/** The target of the link for a forgotten password. */
export function ResetPasswordScreen() {
  const { t } = useI18n();
  const { token } = useLocalSearchParams();
  const [password, setPassword] = useState("");
  const [confirm, setConfirm] = useState("");
  const [error, setError] = useFormError();
  const [isBusy, setIsBusy] = useState(false);
  /** The token of a try without a response, which may have saved its password nevertheless. */
  const unanswered = useRef("");
  const confirmationField = useRef<TextInput>(null);

  const submitReset = async () => {
    if (isBusy) return;
    if (typeof token !== "string" || !token) return setError(t("app.auth.errors.resetTokenMissing"));
    if (password.length < MIN_PASSWORD) return setError(t("app.auth.errors.passwordTooShort"));
    if (password !== confirm) return setError(t("app.auth.errors.passwordsDoNotMatch"));
    setError("");
    setIsBusy(true);
    try {
      await resetPassword({ newPassword: password, token });
      toast.success(t("app.dialog.changePassword.saved"));
      resetToEntry();
    } catch (failure) {
      if (isLostConnection(failure)) unanswered.current = token;
      const isExpired = failureCode(failure) === "INVALID_TOKEN";
      const expired = unanswered.current === token ? "resetMayHold" : "resetTokenMissing";
      setError(isExpired ? t(`app.auth.errors.${expired}`) : authErrorMessage(failure, t));
    }
    setIsBusy(false);
  };

  return (
    <AuthShell
      withLocaleSwitcher
      header={<AuthHeader />}
      footer={
        <BrandBar
          start={
            <BarGhostButton startIcon="back" onPress={resetToEntry}>
              {t("app.auth.forgot.backToSignIn")}
            </BarGhostButton>
          }
          end={
            <BarPillButton disabled={isBusy} onPress={submitReset}>
              {t(isBusy ? "app.auth.saving" : "app.auth.reset.save")}
            </BarPillButton>
          }
        />
      }
    >
      <AuthTitle title={t("app.auth.reset.title")} hint={t("app.auth.reset.subtitle")} />
      <FormError>{error}</FormError>
      <View {...lockedWhile(isBusy)} className="gap-16">
        <PasswordInput
          testID="new-password"
          label={t("app.auth.reset.newPassword")}
          placeholder={t("app.auth.passwordPlaceholder")}
          textContentType="newPassword"
          autoComplete="new-password"
          value={password}
          onChangeText={setPassword}
          returnKeyType="next"
          submitBehavior="submit"
          onSubmitEditing={() => confirmationField.current?.focus()}
        />
        <PasswordInput
          ref={confirmationField}
          testID="confirm-password"
          label={t("app.auth.confirmPassword")}
          placeholder={t("app.auth.confirmPlaceholder")}
          textContentType="newPassword"
          autoComplete="new-password"
          value={confirm}
          onChangeText={setConfirm}
          returnKeyType="go"
          onSubmitEditing={submitReset}
        />
      </View>
    </AuthShell>
  );
}
