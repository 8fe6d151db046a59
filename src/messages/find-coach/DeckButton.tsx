import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable, type PressableProps } from "@/ui/Pressable";

export interface DeckButtonProps extends Pick<PressableProps, "isIrreversible"> {
  icon: IconName;
  label: string;
  onPress: () => void;
  isPrimary?: boolean;
}

export function DeckButton({ icon, label, onPress, isIrreversible, isPrimary = false }: DeckButtonProps) {
  return (
    <Pressable
      pressScale="button"
      accessibilityLabel={label}
      isIrreversible={isIrreversible}
      onPress={onPress}
      className={cn(
        "items-center justify-center rounded-full",
        isPrimary ? "h-64 w-64 bg-m-primary" : "h-56 w-56 bg-m-paper",
      )}
    >
      <Icon n={icon} s={isPrimary ? 28 : 24} className={isPrimary ? "text-m-on-primary" : "text-m-text"} />
    </Pressable>
  );
}
