import { View } from "react-native";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface CompactCardHeaderProps {
  title: string;
  actionLabel?: string;
  onAction?: () => void;
}

export function CompactCardHeader({ title, actionLabel, onAction }: CompactCardHeaderProps) {
  return (
    <View className="flex-row items-center justify-between gap-8">
      <Text variant="h6" accessibilityRole="header" numberOfLines={1} className="shrink">
        {title}
      </Text>
      {actionLabel && onAction ? (
        <Pressable
          pressScale="button"
          hitSlop={{ top: 12, bottom: 12, left: 8, right: 8 }}
          onPress={onAction}
          accessibilityLabel={`${actionLabel} ${title}`}
        >
          <Text tone="brand" className="font-semibold text-14">
            {actionLabel}
          </Text>
        </Pressable>
      ) : null}
    </View>
  );
}
