import { View } from "react-native";
import type { DataStorageMode } from "@/data/device/storage-mode";
import { usePhotosToDownload } from "@/hooks/storage/data-jobs";
import { useI18n } from "@/i18n/provider";
import { isAwaitingUnanswered } from "@/sync/sending/settle-unanswered";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

interface StorageSwitchDialogProps {
  /** Where the data would move; null renders nothing. */
  targetMode: DataStorageMode | null;
  busy: boolean;
  onCancel: () => void;
  onConfirm: () => void;
}

/** An inline confirmation that explains a move before it starts. */
export function StorageSwitchDialog({ targetMode, busy, onCancel, onConfirm }: StorageSwitchDialogProps) {
  const { t } = useI18n();
  const count = usePhotosToDownload();
  const isHeldUp = isAwaitingUnanswered.useValue();
  if (!targetMode) return null;
  const photos = count > 0 ? t("app.more.dataStorage.photosToCome", { count }) : null;
  const awaited = isHeldUp ? t("app.more.dataStorage.changesUnderWay") : photos;
  const title = t(`app.more.dataStorage.confirm.${targetMode}Title`);
  return (
    <View
      role="alert"
      accessibilityLabel={title}
      className="gap-8 rounded-card border border-border bg-surface p-16"
    >
      <Text className="font-bold text-16">{title}</Text>
      <Text tone="secondary" className="text-14">
        {t(`app.more.dataStorage.confirm.${targetMode}Body`)}
      </Text>
      {busy && awaited ? (
        <Text accessibilityLiveRegion="polite" className="text-14">
          {awaited}
        </Text>
      ) : null}
      <View className="flex-row flex-wrap justify-end gap-8 pt-8">
        <Button color="inherit" size="small" disabled={busy} onPress={onCancel}>
          {t("common.cancel")}
        </Button>
        <Button variant="contained" size="small" disabled={busy} onPress={onConfirm}>
          {busy ? t("app.auth.saving") : t(`app.more.dataStorage.confirm.${targetMode}Action`)}
        </Button>
      </View>
    </View>
  );
}
