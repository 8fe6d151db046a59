import type { ReactNode } from "react";
import { View } from "react-native";
import { Text } from "@/ui/Text";

export function FoodListSectionHeader({ title, trailing }: { title: string; trailing?: ReactNode }) {
  return (
    <View className="min-h-32 flex-row items-center justify-between gap-8">
      <Text numberOfLines={1} accessibilityRole="header" className="shrink font-bold text-17">
        {title}
      </Text>
      {trailing}
    </View>
  );
}
