import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { BrandLockup } from "@/ui/brand/BrandLockup";
import { Icon } from "@/ui/Icon";
import { AuthShell } from "@/ui/sign-in/AuthShell";
import { Text } from "@/ui/Text";
import type { FormProps } from "./auth-form";
import { EmailField } from "./EmailField";
import { FormError } from "./FormError";
import { LinkButton } from "./LinkButton";

interface ForgotPasswordFormProps extends FormProps {
  loading: boolean;
  error: string;
  /** The address that the link is on its way to, if there is such an account. */
  sentTo: string;
  onSubmit: () => void;
  onSignIn: () => void;
}

function LinkIsOnItsWay({ email, onSignIn }: { email: string; onSignIn: () => void }) {
  const { t } = useI18n();
  return (
    <View className="items-center gap-16">
      <View className="h-64 w-64 items-center justify-center rounded-full bg-m-primary-light">
        <Icon n="ph-check-circle" s={34} className="text-m-primary" />
      </View>
      <Text aria-live="polite" className="text-center text-15">
        {t("app.auth.forgot.sent", { email })}
      </Text>
      <Button
        variant="outlined"
        fullWidth
        startIcon={<Icon glyph="ArrowBack" s={20} mirrorInRtl />}
        onPress={onSignIn}
      >
        {t("app.auth.forgot.backToSignIn")}
      </Button>
    </View>
  );
}

/** Requests a link for a new password. */
export function ForgotPasswordForm({
  form,
  updateForm,
  loading,
  error,
  sentTo,
  onSubmit,
  onSignIn,
}: ForgotPasswordFormProps) {
  const { t } = useI18n();
  return (
    <AuthShell animateKey="forgot">
      <BrandLockup markSize={80} layout="stacked" className="mb-16" />
      <FormError>{error}</FormError>
      {sentTo ? (
        <LinkIsOnItsWay email={sentTo} onSignIn={onSignIn} />
      ) : (
        <View className="gap-14">
          <EmailField form={form} updateForm={updateForm} returnKeyType="send" onSubmitEditing={onSubmit} />
          <Button variant="contained" fullWidth disabled={loading} onPress={onSubmit}>
            {t(loading ? "app.auth.sending" : "app.auth.forgot.sendLink")}
          </Button>
          <LinkButton onPress={onSignIn}>{t("app.auth.forgot.backToSignIn")}</LinkButton>
        </View>
      )}
    </AuthShell>
  );
}
