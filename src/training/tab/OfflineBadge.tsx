import { View } from "react-native";
import Svg, { Path } from "react-native-svg";
import { useI18n } from "@/i18n/provider";
import { POSTER_MUTED } from "@/ui/poster/palette";
import { Text } from "@/ui/Text";

/** A cloud that is crossed out. */
const CloudOffGlyph = ({ size, color }: { size: number; color: string }) => (
  <Svg width={size} height={size} viewBox="0 0 24 24">
    <Path
      d="M3 3l18 18M8.5 6.4A6 6 0 0 1 17.7 10H18.5a4.5 4.5 0 0 1 2.9 7.9M17 19H7a5 5 0 0 1-1-9.9"
      fill="none"
      stroke={color}
      strokeWidth={1.75}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Svg>
);

/** Says on a poster that there is no connection. */
export function OfflineBadge() {
  const { t } = useI18n();
  return (
    <View className="absolute end-14 top-12 flex-row items-center gap-4">
      <CloudOffGlyph size={14} color={POSTER_MUTED} />
      <Text tone="inherit" className="font-medium text-11" style={{ color: POSTER_MUTED }}>
        {t("app.train.poster.offline")}
      </Text>
    </View>
  );
}
