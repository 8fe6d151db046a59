import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { IconButton } from "@/ui/IconButton";
import { RowName } from "@/ui/row-name";

interface ManageButtonsProps {
  /** The day, as its row names it. */
  date: string;
  disabled: boolean;
  onEdit: () => void;
  onDelete: () => void;
}

/** What a client can do with a logged day. */
export function ManageButtons({ date, disabled, onEdit, onDelete }: ManageButtonsProps) {
  const { t } = useI18n();
  return (
    <RowName value={date}>
      <View className="flex-row">
        <IconButton
          n="ph-pencil-simple"
          s={18}
          accessibilityLabel={t("app.progress.editMeasurement")}
          disabled={disabled}
          onPress={onEdit}
        />
        <IconButton
          n="ph-trash"
          s={18}
          iconClassName="text-m-error"
          accessibilityLabel={t("app.progress.deleteMeasurement")}
          disabled={disabled}
          onPress={onDelete}
        />
      </View>
    </RowName>
  );
}
