import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";

export interface LogSheetPrimaryButtonProps {
  disabled?: boolean;
  pending?: boolean;
  onPress: () => void;
  children: string;
}

/** The main action of a step, at its bottom. */
export function LogSheetPrimaryButton({
  disabled = false,
  pending = false,
  onPress,
  children,
}: LogSheetPrimaryButtonProps) {
  const { t } = useI18n();
  return (
    <View className="mt-auto pt-4">
      <Button
        variant="contained"
        fullWidth
        disabled={disabled || pending}
        onPress={onPress}
        className="min-h-54 rounded-full"
        labelClassName="font-semibold text-16"
      >
        {pending ? t("loading") : children}
      </Button>
    </View>
  );
}
