import { View } from "react-native";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";

/** How the exercise is done, one numbered step after the other. */
export function GuideSteps({ steps }: { steps: readonly string[] }) {
  return steps.map((step, index) => (
    <View key={index} className="flex-row gap-12">
      <View className="size-24 items-center justify-center rounded-full bg-brand">
        <Num tone="inherit" className="font-bold text-13 text-on-brand">
          {index + 1}
        </Num>
      </View>
      <Text className="min-w-0 flex-1 text-15">{step}</Text>
    </View>
  ));
}
