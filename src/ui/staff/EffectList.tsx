import { View } from "react-native";
import { Text } from "../Text";

/** A bulleted list of consequences, such as those of a deletion. */
export const EffectList = ({ lines }: { lines: readonly string[] }) => (
  <View className="gap-6">
    {lines.map((line) => (
      <View key={line} className="flex-row gap-6">
        <Text tone="secondary" className="text-14" aria-hidden>
          •
        </Text>
        <Text tone="secondary" className="min-w-0 flex-1 text-14">
          {line}
        </Text>
      </View>
    ))}
  </View>
);
