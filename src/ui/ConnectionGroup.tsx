import type { ReactNode } from "react";
import { View } from "react-native";
import { ListGroup } from "./ListGroup";
import { Text } from "./Text";

/** Services that can be linked, under their title. Its children are `ConnectionRow`s. */
export function ConnectionGroup({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <View className="gap-8">
      <Text variant="overline" tone="secondary" accessibilityRole="header" className="px-4 text-12">
        {title}
      </Text>
      <ListGroup dividerInset={68}>{children}</ListGroup>
    </View>
  );
}
