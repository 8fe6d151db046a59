import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";

interface NoMeasurementYetProps {
  onClose: () => void;
  onLogMeasurement: () => void;
}

/** A photo belongs to a measurement: first there has to be one. */
export function NoMeasurementYet({ onClose, onLogMeasurement }: NoMeasurementYetProps) {
  const { t } = useI18n();
  return (
    <>
      <Text tone="secondary">{t("app.progress.photoNeedsMeasurementBody")}</Text>
      <View className="flex-row flex-wrap justify-end gap-8">
        <Button color="inherit" onPress={onClose}>
          {t("app.dialog.common.cancel")}
        </Button>
        <Button variant="contained" onPress={onLogMeasurement}>
          {t("app.progress.logMeasurement")}
        </Button>
      </View>
    </>
  );
}
