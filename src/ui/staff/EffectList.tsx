import { View } from "react-native";
import { Text } from "../Text";

/** What a deletion or a parting brings with it, line by line. */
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
