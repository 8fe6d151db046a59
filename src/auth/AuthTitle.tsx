import { View } from "react-native";
import { Text } from "@/ui/Text";

/** The centred title of an entry page, with a hint. */
export function AuthTitle({ title, hint }: { title: string; hint?: string }) {
  return (
    <View className="items-center gap-4">
      <Text variant="h1" accessibilityRole="header" className="text-center">
        {title}
      </Text>
      {hint ? (
        <Text tone="secondary" className="text-15 text-center">
          {hint}
        </Text>
      ) : null}
    </View>
  );
}
