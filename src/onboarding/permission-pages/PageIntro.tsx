import { View } from "react-native";
import { Text } from "@/ui/Text";

export function PageIntro({ title, body }: { title: string; body: string }) {
  return (
    <View className="gap-8">
      <Text accessibilityRole="header" className="font-extrabold text-28">
        {title}
      </Text>
      <Text tone="secondary" className="text-16">
        {body}
      </Text>
    </View>
  );
}
