import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface NotEatenActionProps {
  label: string;
  /** For keyboard users: a swipe triggers the action without a press. */
  onPress: () => void;
}

/** What a swipe uncovers. */
export const NotEatenAction = ({ label, onPress }: NotEatenActionProps) => (
  <Pressable
    pressScale="none"
    accessibilityLabel={label}
    onPress={onPress}
    className="w-96 flex-1 items-center justify-center gap-4 bg-danger px-6"
  >
    <Icon n="ph-trash" s={20} className="text-m-on-error" />
    <Text variant="caption" tone="inherit" numberOfLines={2} className="text-center text-m-on-error">
      {label}
    </Text>
  </Pressable>
);
