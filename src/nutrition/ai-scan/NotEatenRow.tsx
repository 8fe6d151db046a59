import { View } from "react-native";
import type { DraftItem } from "@/domain/nutrition/meal-breakdown";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface NotEatenRowProps {
  draftItem: DraftItem;
  isFirst: boolean;
  disabled: boolean;
  onRestore: () => void;
}

/** A food that was left on the plate. */
export function NotEatenRow({ draftItem, isFirst, disabled, onRestore }: NotEatenRowProps) {
  const { t } = useI18n();
  return (
    <View className={cn("min-h-48 flex-row items-center gap-12 px-16", !isFirst && "border-border border-t")}>
      <Text tone="secondary" numberOfLines={1} className="min-w-0 flex-1 line-through">
        {draftItem.scanItem.name}
      </Text>
      <Pressable
        pressScale="button"
        hitSlop={8}
        disabled={disabled}
        accessibilityLabel={`${t("mobile.mealBreakdown.addBack")}, ${draftItem.scanItem.name ?? ""}`}
        onPress={onRestore}
        className="min-h-32 flex-row items-center gap-6 rounded-full bg-brand-tint px-12"
      >
        <Icon n="ph-arrow-u-up-left" s={14} mirrorInRtl className="text-brand-text" />
        <Text tone="brand" className="font-semibold text-13">
          {t("mobile.mealBreakdown.addBack")}
        </Text>
      </Pressable>
    </View>
  );
}
