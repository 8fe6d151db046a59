import { useState } from "react";
import { View } from "react-native";
import type { PermissionChoice, PermissionOutcome } from "@/domain/onboarding/answers";
import { healthPlatformCopy } from "@/health/health-texts";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { openHealthConnectInstallPage, openHealthConnectPermissionSettings } from "@/platform/health-connect";
import { notice } from "@/platform/notice";
import { Text } from "@/ui/Text";
import { requestOnboardingHealth } from "../permissions";
import { ActionButton } from "./ActionButton";
import { HealthMockup } from "./HealthMockup";
import { PageIntro } from "./PageIntro";

const copy = healthPlatformCopy();

/** What the user can do about an outcome. Others need no explanation, or nothing can be done. */
const REMEDIES: Readonly<
  Partial<Record<PermissionOutcome, { text: TextKey; action: TextKey; run: () => void }>>
> = {
  unsupported: {
    text: copy.unsupportedKey,
    action: copy.installActionKey,
    run: () => void openHealthConnectInstallPage(),
  },
  denied: {
    text: copy.deniedKey,
    action: copy.openSettingsActionKey,
    run: () => void openHealthConnectPermissionSettings(),
  },
};

interface HealthPermissionPageProps {
  firstName: string;
  onChoice: (choice: PermissionChoice) => void;
  onContinue: () => void;
  signedIn: boolean;
  userId?: string;
}

/** Asks for the phone's health data, so that steps, sleep and workouts fill in by themselves. */
export function HealthPermissionPage({
  firstName,
  onChoice,
  onContinue,
  signedIn,
  userId,
}: HealthPermissionPageProps) {
  const { t } = useI18n();
  const [isBusy, setIsBusy] = useState(false);

  const skip = () => {
    onChoice("skipped");
    onContinue();
  };
  // Continues at once. The outcome is shown over whatever page is open by then.
  const connect = async () => {
    setIsBusy(true);
    onChoice("requested");
    onContinue();
    const outcome = await requestOnboardingHealth({ signedIn, userId }).catch(() => "error" as const);
    const remedy = REMEDIES[outcome];
    if (remedy) notice.error(t(remedy.text), { action: { label: t(remedy.action), onClick: remedy.run } });
    onChoice(outcome);
  };

  return (
    <>
      <PageIntro
        title={
          firstName
            ? t("app.onboarding.permissions.health.titleNamed", { name: firstName })
            : t("app.onboarding.permissions.health.title")
        }
        body={t(copy.onboardingHintKey)}
      />
      <HealthMockup />
      <View className="gap-8">
        <ActionButton disabled={isBusy} onPress={connect}>
          {t(isBusy ? "app.auth.saving" : copy.onboardingAllowKey)}
        </ActionButton>
        <ActionButton variant="text" disabled={isBusy} onPress={skip}>
          {t("app.onboarding.permissions.notNow")}
        </ActionButton>
      </View>
      <View className="gap-6">
        <Text className="text-center font-bold text-14">{t(copy.onboardingPrivacyKey)}</Text>
        <Text tone="secondary" className="text-center text-12">
          {t("app.onboarding.permissions.health.medicalNote")}
        </Text>
      </View>
    </>
  );
}
