import { Text } from "@/ui/Text";

export function DialogTitle({ children }: { children: string }) {
  return (
    <Text variant="h6" accessibilityRole="header" className="pb-16 text-20">
      {children}
    </Text>
  );
}
