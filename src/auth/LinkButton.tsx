import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

const ALIGN = { center: "self-center", end: "self-end", start: "self-start" } as const;

interface LinkButtonProps {
  onPress: () => void;
  align?: keyof typeof ALIGN;
  children: string;
}

export function LinkButton({ onPress, align = "center", children }: LinkButtonProps) {
  return (
    <Pressable pressScale="none" hitSlop={12} onPress={onPress} className={ALIGN[align]}>
      <Text tone="brand" className="text-14">
        {children}
      </Text>
    </Pressable>
  );
}
