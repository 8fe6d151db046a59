import { FlatList, View } from "react-native";
import { Icon } from "../Icon";
import { type IconName, OUTLINED_GLYPH_BY_NAME } from "../icon-names";
import { Pressable } from "../Pressable";
import { Text } from "../Text";
import { Case, useCalls } from "./Case";

const NAMES = Object.keys(OUTLINED_GLYPH_BY_NAME) as IconName[];
const ROWS = Array.from({ length: 200 }, (_, index) => ({
  icon: NAMES[index % NAMES.length] ?? "ph-circle",
  title: `Row ${index + 1}`,
  detail: `${(index * 37) % 900} kcal · ${(index * 7) % 60} min`,
}));

/** Two hundred ordinary rows: what scrolling and a change of scheme are measured on. */
export default function ListBench() {
  const calls = useCalls();
  const press = calls("onPress");
  return (
    <Case name="rows">
      <FlatList
        testID="rows"
        className="h-600"
        data={ROWS}
        keyExtractor={(row) => row.title}
        renderItem={({ item }) => (
          <Pressable
            feedback="native"
            onPress={() => press(item.title)}
            className="flex-row items-center gap-12 border-border border-b py-12"
          >
            <Icon n={item.icon} s={20} className="text-m-muted" />
            <View className="shrink">
              <Text variant="body">{item.title}</Text>
              <Text variant="caption" tone="secondary">
                {item.detail}
              </Text>
            </View>
          </Pressable>
        )}
      />
    </Case>
  );
}
