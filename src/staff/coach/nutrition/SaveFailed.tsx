import { View } from "react-native";
import { failureText } from "@/hooks/failure-text";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Text } from "@/ui/Text";

interface SaveFailedProps {
  error: Error;
  onRetry: () => void;
  /** Which template it is, where several show. */
  name?: string;
}

/** Says that a template's last changes are on this phone alone. */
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
