import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { LogSheetPrimaryButton } from "./LogSheetPrimaryButton";

interface TellCoachPromptProps {
  onTell: () => void;
  onClose: () => void;
}

export function TellCoachPrompt({ onTell, onClose }: TellCoachPromptProps) {
  const { t } = useI18n();
  return (
    <View className="gap-12">
      <Text className="py-8 text-center text-16">{t("app.logSheet.feel.tellCoachPrompt")}</Text>
      <LogSheetPrimaryButton onPress={onTell}>{t("app.logSheet.feel.tellCoach")}</LogSheetPrimaryButton>
      <Button variant="outlined" fullWidth className="rounded-full" onPress={onClose}>
        {t("app.dialog.common.close")}
      </Button>
    </View>
  );
}
