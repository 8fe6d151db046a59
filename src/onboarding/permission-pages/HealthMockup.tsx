import { View } from "react-native";
import { healthPlatformCopy } from "@/health/health-texts";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Text } from "@/ui/Text";
import { IOS_HEALTH_PINK } from "@/ui/theme/palettes";
import { PhoneMockup } from "./PhoneMockup";

const HEALTH_MOCK_ROWS: readonly { label: TextKey; icon: IconName }[] = [
  { label: "app.onboarding.permissions.health.mock.steps", icon: "ph-sneaker-move" },
  { label: "app.onboarding.permissions.health.mock.energy", icon: "ph-fire" },
  { label: "app.onboarding.permissions.health.mock.sleep", icon: "ph-moon-stars" },
  { label: "app.onboarding.permissions.health.mock.heart", icon: "ph-heartbeat" },
  { label: "app.onboarding.permissions.health.mock.workouts", icon: "ph-barbell" },
];

/** What the phone's health store will ask. */
export function HealthMockup() {
  const { t } = useI18n();
  return (
    <PhoneMockup>
      <View className="gap-8 p-12 pt-16">
        <View className="items-center gap-4">
          <View className="h-38 w-38 items-center justify-center rounded-10 bg-surface">
            <Icon n="ph-heart" filled s={22} color={IOS_HEALTH_PINK} />
          </View>
          <Text className="font-bold text-14">{t(healthPlatformCopy().onboardingAppKey)}</Text>
        </View>
        <View className="self-start rounded-full bg-m-action px-10 py-4">
          <Text tone="info" className="font-semibold text-12">
            {t("app.onboarding.permissions.health.mock.turnOnAll")}
          </Text>
        </View>
        <View className="gap-8 rounded-12 bg-surface p-10 opacity-75">
          {HEALTH_MOCK_ROWS.map(({ label, icon }) => (
            <View key={label} className="flex-row items-center gap-8">
              <Icon n={icon} s={14} color={IOS_HEALTH_PINK} />
              <Text tone="secondary" numberOfLines={1} className="flex-1 text-12">
                {t(label)}
              </Text>
              <View className="h-12 w-20 rounded-full bg-success" />
            </View>
          ))}
        </View>
      </View>
    </PhoneMockup>
  );
}
