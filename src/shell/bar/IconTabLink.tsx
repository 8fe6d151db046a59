import { View } from "react-native";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { TabBarIcon } from "./TabBarIcon";
import type { BarTabId } from "./tab-icons";

interface IconTabLinkProps {
  tab: BarTabId;
  isActive: boolean;
  label: string;
  isDark: boolean;
  onPress: () => void;
}

export function IconTabLink({ tab, isActive, label, isDark, onPress }: IconTabLinkProps) {
  return (
    <Pressable
      pressScale="none"
      accessibilityRole="tab"
      accessibilityLabel={label}
      accessibilityState={{ selected: isActive }}
      onPress={onPress}
      className="h-64 flex-1 items-center justify-center gap-2"
    >
      <TabBarIcon tabId={tab} isActive={isActive} isDark={isDark} />
      <View aria-hidden className="w-full">
        <Text
          variant="caption"
          tone={isActive ? "brand" : "disabled"}
          numberOfLines={1}
          adjustsFontSizeToFit
          // The bar's height is fixed.
          maxFontSizeMultiplier={1.5}
          className="text-center"
        >
          {label}
        </Text>
      </View>
    </Pressable>
  );
}
