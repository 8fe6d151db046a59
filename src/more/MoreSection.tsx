import type { ReactNode } from "react";
import { View } from "react-native";
import { Card } from "@/ui/Card";
import { Text } from "@/ui/Text";

interface MoreSectionProps {
  title?: string;
  children: ReactNode;
}

/** Settings that belong together, on one card. */
export function MoreSection({ title, children }: MoreSectionProps) {
  return (
    <View className="gap-8">
      {title ? (
        <Text accessibilityRole="header" tone="secondary" className="px-4 font-medium text-13">
          {title}
        </Text>
      ) : null}
      <Card>{children}</Card>
    </View>
  );
}
