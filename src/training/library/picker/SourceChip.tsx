import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface SourceChipProps {
  label: string;
  iconName: IconName;
  isSelected: boolean;
  onPress: () => void;
}

export function SourceChip({ label, iconName, isSelected, onPress }: SourceChipProps) {
  const color = isSelected ? "text-brand-text" : "text-ink";
  return (
    <Pressable
      pressScale="none"
      accessibilityRole="checkbox"
      aria-checked={isSelected}
      accessibilityLabel={label}
      onPress={onPress}
      className={cn(
        "min-h-44 flex-row items-center gap-8 rounded-full border px-16",
        isSelected ? "border-m-primary bg-m-primary-light" : "border-m-divider",
      )}
    >
      <Icon n={iconName} s={18} className={color} />
      <Text tone="inherit" className={cn("font-medium text-14", color)}>
        {label}
      </Text>
    </Pressable>
  );
}
