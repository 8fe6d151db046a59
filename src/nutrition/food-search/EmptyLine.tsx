import { Text } from "@/ui/Text";

export const EmptyLine = ({ children }: { children: string }) => (
  <Text variant="body-sm" tone="secondary" className="py-24 text-center">
    {children}
  </Text>
);
