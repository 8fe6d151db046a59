import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "../Button";
import { Icon } from "../Icon";
import { Text } from "../Text";
import { useRetry } from "../use-retry";
import { BrandMark } from "./BrandMark";

interface OfflineStartScreenProps {
  onRetry: () => unknown;
  /** A retry that was started elsewhere is in flight. */
  retrying?: boolean;
}

/** Shown if the server can't be reached when the app starts. */
export function OfflineStartScreen({ onRetry, retrying = false }: OfflineStartScreenProps) {
  const { t } = useI18n();
  const { isRetrying, retry } = useRetry(onRetry);
  return (
    <View aria-live="polite" className="flex-1 items-center justify-center bg-m-bg p-24">
      <View className="w-full max-w-320 items-center gap-16">
        <View className="opacity-50">
          <BrandMark size={96} />
        </View>
        <View className="flex-row items-center gap-8">
          <Icon n="ph-warning-circle" s={18} className="text-m-muted" />
          <Text tone="secondary" className="font-semibold text-13">
            {t("offline.badge")}
          </Text>
        </View>
        <Text variant="h6" className="text-center">
          {t("offline.title")}
        </Text>
        <Text tone="secondary" className="text-14 text-center">
          {t("offline.description")}
        </Text>
        <Button
          variant="contained"
          disabled={retrying || isRetrying}
          onPress={retry}
          className="mt-8 rounded-10"
        >
          {t("offline.retry")}
        </Button>
      </View>
    </View>
  );
}
