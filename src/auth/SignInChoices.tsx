import type { ReactElement } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import { AuthHeader } from "@/ui/sign-in/AuthHeader";
import { AuthShell } from "@/ui/sign-in/AuthShell";
import { BarGhostButton } from "@/ui/sign-in/BarGhostButton";
import { BrandBar } from "@/ui/sign-in/BrandBar";
import { AuthTitle } from "./AuthTitle";
import { FormError } from "./FormError";
import { GoogleLogo } from "./GoogleLogo";

interface ChoiceButtonProps {
  icon: ReactElement<{ className?: string }>;
  onPress: () => void;
  disabled: boolean;
  children: string;
  testID?: string;
}

const ChoiceButton = ({ icon, ...button }: ChoiceButtonProps) => (
  <Button
    variant="outlined"
    color="inherit"
    fullWidth
    startIcon={icon}
    className="min-h-52 rounded-full"
    {...button}
  />
);

interface SignInChoicesProps {
  loading: boolean;
  error: string;
  onProvider: (provider: "google") => void;
  onEmail: () => void;
  onRegister: () => void;
}

export function SignInChoices({ loading, error, onProvider, onEmail, onRegister }: SignInChoicesProps) {
  const { t } = useI18n();
  return (
    <AuthShell
      animateKey="sign-in-choices"
      withLocaleSwitcher
      header={<AuthHeader />}
      footer={
        <BrandBar
          start={
            <BarGhostButton disabled={loading} onPress={onRegister}>
              {t("app.auth.registerTab")}
            </BarGhostButton>
          }
        />
      }
    >
      <AuthTitle title={t("app.auth.loginTitle")} hint={t("app.auth.chooseSignIn")} />
      <FormError>{error}</FormError>
      <View className="gap-10">
        <ChoiceButton icon={<GoogleLogo size={20} />} disabled={loading} onPress={() => onProvider("google")}>
          {t("app.auth.continueGoogle")}
        </ChoiceButton>
        <ChoiceButton
          icon={<Icon n="ph-envelope-simple" s={20} />}
          disabled={loading}
          onPress={onEmail}
          testID="sign-in-with-email"
        >
          {t("app.auth.continueEmail")}
        </ChoiceButton>
      </View>
    </AuthShell>
  );
}
