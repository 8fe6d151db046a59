import { cn } from "@/ui/cn";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface QuietTabProps {
  label: string;
  selected: boolean;
  onPress: () => void;
  className?: string;
}

/** One of a coach's small tabs. */
export function QuietTab({ label, selected, onPress, className }: QuietTabProps) {
  return (
    <Pressable
      pressScale="none"
      accessibilityRole="tab"
      aria-selected={selected}
      hitSlop={{ top: 8, bottom: 8 }}
      onPress={onPress}
      className={cn("min-h-32 justify-center rounded-full px-12", selected && "bg-m-primary/10", className)}
    >
      <Text
        variant="label"
        tone="inherit"
        numberOfLines={1}
        className={selected ? "font-semibold text-brand-text" : "font-medium text-ink-secondary"}
      >
        {label}
      </Text>
    </Pressable>
  );
}
