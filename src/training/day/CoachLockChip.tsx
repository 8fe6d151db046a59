import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";

/** Marks what the coach has set. */
export const CoachLockChip = ({ label, className }: { label: string; className?: string }) => (
  <View className={cn("flex-row items-center gap-4 rounded-full bg-brand/10 px-8 py-4", className)}>
    <Icon n="ph-lock-simple" s={12} className="text-brand-text" />
    <Text tone="brand" numberOfLines={1} className="font-medium text-11">
      {label}
    </Text>
  </View>
);
