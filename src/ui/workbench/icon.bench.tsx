import { View } from "react-native";
import { Icon } from "../Icon";
import { type IconName, OUTLINED_GLYPH_BY_NAME } from "../icon-names";
import { Text } from "../Text";
import { Case } from "./Case";

const NAMES = Object.keys(OUTLINED_GLYPH_BY_NAME) as IconName[];
const FILLED: IconName[] = [
  "ph-check-circle",
  "ph-heart",
  "ph-paper-plane-tilt",
  "ph-star",
  "ph-share-network",
];

export default function IconBench() {
  return (
    <>
      <Case name="colours" className="flex-row gap-12">
        <Icon n="ph-fire" s={24} />
        <Icon n="ph-fire" s={24} className="text-brand-text/85" />
        <Icon n="ph-fire" s={24} color="#378ADD" />
        <Icon n="ph-fire" s={24} style={{ color: "#2E9C6A" }} />
        <Icon n="ph-drop-cycle" s={56} className="ms-40 text-success" />
      </Case>
      <Case name="filled" className="flex-row gap-12">
        {FILLED.map((name) => (
          <Icon key={name} n={name} s={24} filled />
        ))}
      </Case>
      <Case name="direction" className="flex-row gap-12">
        <Icon n="ph-caret-right" s={24} />
        <Icon n="ph-caret-right" s={24} mirrorInRtl />
        <Icon glyph="ArrowForward" s={24} mirrorInRtl />
      </Case>
      <Case name="all" className="flex-row flex-wrap">
        {NAMES.map((name) => (
          <View key={name} className="w-76 items-center p-4">
            <Icon n={name} s={24} />
            <Text variant="caption" numberOfLines={1}>
              {name.slice(3)}
            </Text>
          </View>
        ))}
      </Case>
    </>
  );
}
