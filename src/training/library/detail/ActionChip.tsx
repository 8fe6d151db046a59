import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface ActionChipProps {
  icon: IconName;
  label: string;
  isSelected: boolean;
  onPress?: () => void;
}

/** Switches something of the exercise on and off. */
export function ActionChip({ icon, label, isSelected, onPress }: ActionChipProps) {
  const color = isSelected ? "text-brand-text" : "text-ink";
  return (
    <Pressable
      pressScale="none"
      accessibilityState={{ selected: isSelected }}
      onPress={onPress}
      className={cn(
        "min-h-44 flex-row items-center gap-8 rounded-full px-16",
        isSelected ? "bg-brand-tint" : "bg-surface-2",
      )}
    >
      <Icon n={icon} s={18} className={color} />
      <Text tone="inherit" className={cn("font-medium text-14", color)}>
        {label}
      </Text>
    </Pressable>
  );
}
