import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Text } from "@/ui/Text";

interface SaveFailedProps {
  error: Error;
  onRetry: () => void;
  /** The template's name, if several templates are shown. */
  name?: string;
}

/** Warns that a template's last changes are only on this phone. */
export function SaveFailed({ error, onRetry, name }: SaveFailedProps) {
  const { t } = useI18n();
  return (
    <View role="alert" className="flex-row items-center gap-12">
      <View className="min-w-0 flex-1">
        {name ? (
          <Text numberOfLines={1} className="font-semibold text-14">
            {name}
          </Text>
        ) : null}
        <Text tone="inherit" className="text-14 text-m-error">
          {failureText(error, t("coach.nutrition.saveError"))}
        </Text>
      </View>
      <AdminButton size="sm" onPress={onRetry}>
        {t("offline.retry")}
      </AdminButton>
    </View>
  );
}
