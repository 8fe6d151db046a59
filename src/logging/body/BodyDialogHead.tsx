import { View } from "react-native";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { SheetCloseButton } from "@/ui/sheet/SheetCloseButton";
import { Text } from "@/ui/Text";

interface BodyDialogHeadProps {
  icon: IconName;
  title: string;
  /** Without it there is no close button. */
  onClose?: () => void;
  disabled?: boolean;
}

export const BodyDialogHead = ({ icon, title, onClose, disabled }: BodyDialogHeadProps) => (
  <View className="min-h-36 flex-row items-center gap-10">
    <Icon n={icon} s={26} className="text-brand-text" />
    <Text variant="h6" accessibilityRole="header" className="flex-1 text-20">
      {title}
    </Text>
    {onClose ? <SheetCloseButton onPress={onClose} disabled={disabled} /> : null}
  </View>
);
