import { View } from "react-native";
import { formatStorageBytes, type StorageBreakdown } from "@/hooks/storage/offline-storage";
import { useI18n } from "@/i18n/provider";
import { unbroken } from "@/i18n/unbroken";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";
import { StorageBar } from "./StorageBar";

/** Figure and unit stay on one line, and keep their order between Arabic words. */
const sizeOf = (bytes: number): string => `\u2066${unbroken(formatStorageBytes(bytes))}\u2069`;

/** The storage used by the app, with its quota if that is known. */
export function StorageUsageCard(breakdown: StorageBreakdown) {
  const { t } = useI18n();
  const { totalBytes, usageBytes, quotaBytes } = breakdown;
  return (
    <View className="gap-12 rounded-16 border border-border p-16">
      <View className="flex-row items-center justify-between gap-12">
        <Text className="shrink font-semibold text-15">
          {quotaBytes > 0
            ? t("app.logSheet.storage.totalUsedQuota", {
                used: sizeOf(usageBytes),
                quota: sizeOf(quotaBytes),
              })
            : t("app.logSheet.storage.totalUsed", { size: sizeOf(totalBytes) })}
        </Text>
        {quotaBytes > 0 ? (
          <Num tone="secondary" className="text-14">
            {`${Math.round((usageBytes / quotaBytes) * 100)}%`}
          </Num>
        ) : null}
      </View>
      <StorageBar {...breakdown} />
    </View>
  );
}
