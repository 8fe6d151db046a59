import { View } from "react-native";
import { formatStorageBytes, type STORAGE_BUCKETS } from "@/hooks/storage/offline-storage";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { cn } from "@/ui/cn";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";
import { ConfirmPanel } from "./ConfirmPanel";
import { BUCKET_COLORS } from "./StorageBar";

interface BucketRowProps {
  bucket: (typeof STORAGE_BUCKETS)[number];
  bytes: number;
  busy: boolean;
  isAsking: boolean;
  /** Opens or closes the confirmation. */
  onAsk: () => void;
  onClear: () => void;
}

/** One category of stored data, with its size and a button to clear it. */
export function BucketRow({ bucket, bytes, busy, isAsking, onAsk, onClear }: BucketRowProps) {
  const { t } = useI18n();
  const label = t(bucket.labelKey);
  return (
    <View className="gap-8">
      <View className="min-h-44 flex-row items-center gap-12">
        <View className={cn("size-10 rounded-full", BUCKET_COLORS[bucket.id])} />
        <View className="min-w-0 flex-1">
          <Text className="text-15">{label}</Text>
          <Num tone="secondary" className="text-13">
            {formatStorageBytes(bytes)}
          </Num>
        </View>
        {bucket.canClear ? (
          <Button
            size="small"
            variant="outlined"
            disabled={busy || bytes === 0}
            accessibilityLabel={`${t("app.logSheet.storage.clear")}: ${label}`}
            onPress={onAsk}
          >
            {t("app.logSheet.storage.clear")}
          </Button>
        ) : (
          // Limited, so that it leaves room for the name.
          <Text tone="secondary" className="max-w-[40%] text-13">
            {t("app.logSheet.storage.outboxHint")}
          </Text>
        )}
      </View>
      {isAsking ? (
        <ConfirmPanel
          message={t("app.logSheet.storage.clearConfirm")}
          confirmLabel={t("app.logSheet.storage.clear")}
          busy={busy}
          onCancel={onAsk}
          onConfirm={onClear}
        />
      ) : null}
    </View>
  );
}
