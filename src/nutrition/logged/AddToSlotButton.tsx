import { cn } from "@/ui/cn";
import { useMaxLabelLines } from "@/ui/font-scaling";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface AddToSlotButtonProps {
  label: string;
  onPress: () => void;
  className?: string;
}

/** Adds food to one meal of the day. */
export function AddToSlotButton({ label, onPress, className }: AddToSlotButtonProps) {
  const mostLines = useMaxLabelLines(label);
  return (
    <Pressable
      pressScale="button"
      accessibilityLabel={label}
      onPress={onPress}
      className={cn(
        "min-h-44 flex-row items-center justify-center gap-6 self-stretch rounded-full bg-m-primary px-16",
        className,
      )}
    >
      <Icon n="ph-plus" s={16} className="shrink-0 text-m-on-primary" />
      <Text
        tone="inherit"
        numberOfLines={mostLines}
        className="min-w-0 shrink font-semibold text-15 text-m-on-primary"
      >
        {label}
      </Text>
    </Pressable>
  );
}
