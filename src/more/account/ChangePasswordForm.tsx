import { useEffect, useRef, useState } from "react";
import { View } from "react-native";
import { authErrorMessage } from "@/auth/auth-error-message";
import { changePassword } from "@/auth/auth-service";
import { FormError } from "@/auth/FormError";
import { PasswordInput } from "@/auth/PasswordInput";
import { useFormError } from "@/auth/use-form-error";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { lockedWhile } from "@/ui/locked-while";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { passwordProblem } from "./password-problem";

interface ChangePasswordFormProps {
  onBack: () => void;
  onSuccess: () => void;
}

/** Changes the user's password. The input stays if that fails. */
export function ChangePasswordForm({ onBack, onSuccess }: ChangePasswordFormProps) {
  const { t } = useI18n();
  const [typed, setTyped] = useState({ current: "", next: "", confirmation: "" });
  const [error, setError] = useFormError();
  const [isBusy, setIsBusy] = useState(false);
  // The current one may have been filled in by a password manager.
  useUnsaved(typed.next !== "", isBusy);
  const isThere = useRef(false);
  useEffect(() => {
    isThere.current = true;
    return () => {
      isThere.current = false;
    };
  }, []);

  const submit = async () => {
    if (isBusy) return;
    const problem = passwordProblem(typed);
    setError(problem ? t(problem) : "");
    if (problem) return;
    setIsBusy(true);
    try {
      await changePassword({ currentPassword: typed.current, newPassword: typed.next });
      toast.success(t("app.dialog.changePassword.saved"));
      onSuccess();
    } catch (failure) {
      const text = authErrorMessage(failure, t);
      if (isThere.current) setError(text);
      else toast.error(text);
    }
    setIsBusy(false);
  };

  return (
    <View {...lockedWhile(isBusy)} className="gap-16">
      <View className="flex-row items-center gap-8">
        <Icon n="ph-lock-key" s={20} className="text-brand-text" />
        <Text className="font-semibold text-16">{t("app.dialog.changePassword.title")}</Text>
      </View>
      <FormError>{error}</FormError>
      <PasswordInput
        label={t("app.dialog.changePassword.current")}
        placeholder={t("app.dialog.changePassword.currentPlaceholder")}
        value={typed.current}
        onChangeText={(current) => setTyped((before) => ({ ...before, current }))}
      />
      <PasswordInput
        label={t("app.dialog.changePassword.next")}
        placeholder={t("app.auth.passwordPlaceholder")}
        textContentType="newPassword"
        autoComplete="new-password"
        value={typed.next}
        onChangeText={(next) => setTyped((before) => ({ ...before, next }))}
      />
      <PasswordInput
        label={t("app.dialog.changePassword.confirm")}
        placeholder={t("app.auth.passwordPlaceholder")}
        textContentType="newPassword"
        autoComplete="new-password"
        value={typed.confirmation}
        onChangeText={(confirmation) => setTyped((before) => ({ ...before, confirmation }))}
        returnKeyType="go"
        onSubmitEditing={() => void submit()}
      />
      <View className="flex-row flex-wrap justify-end gap-8">
        <Button color="inherit" disabled={isBusy} onPress={onBack}>
          {t("app.dialog.common.cancel")}
        </Button>
        <Button variant="contained" disabled={isBusy} onPress={() => void submit()}>
          {t(isBusy ? "loading" : "app.dialog.changePassword.save")}
        </Button>
      </View>
    </View>
  );
}
