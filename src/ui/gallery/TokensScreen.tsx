import { View } from "react-native";
import { Text } from "../Text";
import { withAlpha } from "../theme/color-math";
import { cssVariablesFor } from "../theme/css-variables";
import { useAppTheme } from "../theme/ThemeProvider";
import { GalleryFrame, GallerySection } from "./GalleryFrame";

const RADII = { sm: 8, md: 12, card: 20 };
const WEIGHTS = ["font-light", "font-normal", "font-medium", "font-semibold", "font-bold", "font-extrabold"];
const CHANNELS = /^\d+ \d+ \d+$/;

const Swatch = ({ name, channels }: { name: string; channels: string }) => (
  <View className="w-1/3 gap-2 p-4">
    <View
      className="h-40 rounded-8 border border-m-text/10"
      style={{ backgroundColor: `rgb(${channels.replaceAll(" ", ", ")})` }}
    />
    <Text variant="caption" numberOfLines={2}>
      {name}
    </Text>
    <Text variant="caption" tone="secondary">
      {channels}
    </Text>
  </View>
);

export function TokensScreen() {
  const { isDark, palette } = useAppTheme();
  const colors = Object.entries(cssVariablesFor(isDark)).filter(([, value]) => CHANNELS.test(value));
  return (
    <GalleryFrame title="Tokens">
      <GallerySection title={isDark ? "Colours (dark)" : "Colours (light)"}>
        <View className="flex-row flex-wrap">
          {colors.map(([name, channels]) => (
            <Swatch key={name} name={name} channels={channels} />
          ))}
        </View>
      </GallerySection>
      <GallerySection title="Radii">
        <View className="flex-row gap-16">
          {Object.entries(RADII).map(([name, borderRadius]) => (
            <View key={name} className="items-center gap-4">
              <View
                className="size-56 border"
                style={{
                  borderRadius,
                  borderColor: palette.primary,
                  backgroundColor: withAlpha(palette.primary, 0.2),
                }}
              />
              <Text variant="caption">{`${name} ${borderRadius}`}</Text>
            </View>
          ))}
        </View>
      </GallerySection>
      <GallerySection title="Type weights">
        {WEIGHTS.map((weight) => (
          <Text key={weight} variant="body" className={weight}>{`${weight} · Training 2400 تدريب`}</Text>
        ))}
      </GallerySection>
    </GalleryFrame>
  );
}
