import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import { healthPlatformCopy } from "../health-texts";
import type { HealthConnectionView } from "../use-health-connection";

/** Invites a client to let the app read the phone's health store. */
export function HealthConnectCard({ connection }: { connection: HealthConnectionView }) {
  const { t } = useI18n();
  const app = t(healthPlatformCopy().nameKey);
  const { isInstallNeeded, isConnecting, connect } = connection;
  return (
    <Card className="flex-row gap-14 p-16">
      <View className="size-48 items-center justify-center rounded-full bg-brand-tint">
        <Icon n="ph-heartbeat" s={24} className="text-brand-text" />
      </View>
      <View className="min-w-0 flex-1 items-start gap-6">
        <Text variant="h6">{t("mobile.health.connectTitle")}</Text>
        <Text variant="body-sm" tone="secondary">
          {t("mobile.health.connectBody", { app })}
        </Text>
        <Button
          variant="contained"
          size="small"
          className="mt-6"
          disabled={isConnecting}
          onPress={() => void connect()}
        >
          {t(isInstallNeeded ? "mobile.health.installAction" : "mobile.health.connectAction", { app })}
        </Button>
      </View>
    </Card>
  );
}
