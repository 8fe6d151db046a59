import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/provider";
import { PageScene } from "@/onboarding/PageScene";
import { Button } from "@/ui/Button";
import { BrandMark } from "@/ui/brand/BrandMark";
import { AuthShell } from "@/ui/sign-in/AuthShell";
import { LocaleSwitcher } from "@/ui/sign-in/LocaleSwitcher";
import { Text } from "@/ui/Text";
import { useIsLowWindow } from "@/ui/use-is-low-window";

interface OnboardingIntroProps {
  onStart: () => void;
  onSignIn: () => void;
}

/** The very first page, which leads new users to the questions and all others to the sign-in. */
export function OnboardingIntro({ onStart, onSignIn }: OnboardingIntroProps) {
  const { t } = useI18n();
  const insets = useSafeAreaInsets();
  const isLow = useIsLowWindow();
  return (
    <AuthShell
      animateKey="intro"
      header={
        <View className="items-end px-16" style={{ paddingTop: insets.top + 12 }}>
          <LocaleSwitcher />
        </View>
      }
      footer={
        <View
          className="w-full max-w-448 gap-8 self-center px-24 pt-8"
          style={{ paddingBottom: insets.bottom + 18 }}
        >
          <Button
            variant="contained"
            fullWidth
            className="min-h-58 rounded-full"
            labelClassName="font-extrabold text-18"
            onPress={onStart}
          >
            {t("app.onboarding.page.getStarted")}
          </Button>
          <Button
            color="inherit"
            fullWidth
            className="min-h-48 rounded-full"
            labelClassName="font-bold text-16 text-m-muted"
            onPress={onSignIn}
            testID="sign-in"
          >
            {t("app.onboarding.page.haveAccount")}
          </Button>
        </View>
      }
    >
      <View className="items-center gap-16">
        <BrandMark size={72} />
        <PageScene pageId="welcome" compact={isLow} />
        <Text accessibilityRole="header" className="text-center font-extrabold text-30">
          {t("app.onboarding.page.introTitle")}
        </Text>
        <Text tone="secondary" className="text-16 text-center">
          {t("app.onboarding.page.introHint")}
        </Text>
      </View>
    </AuthShell>
  );
}
