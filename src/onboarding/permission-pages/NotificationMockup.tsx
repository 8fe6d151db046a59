import { StyleSheet, View } from "react-native";
import Svg, { Defs, LinearGradient, Rect, Stop } from "react-native-svg";
import { useI18n } from "@/i18n/provider";
import { overlayShadow } from "@/ui/shadows";
import { Text } from "@/ui/Text";
import { withAlpha } from "@/ui/theme/color-math";
import { semanticColor } from "@/ui/theme/tokens";
import { PhoneMockup } from "./PhoneMockup";

// The phone in the picture always shows the light scheme.
const INK = semanticColor("ink", false);
const BRAND = semanticColor("brand", false);
const CARD = { backgroundColor: semanticColor("surface", false), ...overlayShadow(false) };
const APP = { backgroundColor: withAlpha(semanticColor("on-brand", false), 0.35) };
const OWN_APP = { backgroundColor: BRAND };

const APPS = 12;
const OWN_PLACE = 7;

function Wallpaper() {
  return (
    <Svg style={StyleSheet.absoluteFill} width="100%" height="100%">
      <Defs>
        <LinearGradient id="phone-wallpaper" x1="0%" y1="0%" x2="70%" y2="100%">
          <Stop offset={0} stopColor={INK} />
          <Stop offset={1} stopColor={BRAND} />
        </LinearGradient>
      </Defs>
      <Rect width="100%" height="100%" fill="url(#phone-wallpaper)" />
    </Svg>
  );
}

/** What a reminder looks like on a phone. */
export function NotificationMockup() {
  const { t } = useI18n();
  return (
    <PhoneMockup>
      <Wallpaper />
      <View className="gap-14 p-12 pt-24">
        <View className="gap-2 rounded-16 p-12" style={CARD}>
          <View className="mb-2 flex-row items-center gap-6">
            <View className="h-14 w-14 rounded-4" style={OWN_APP} />
            <Text tone="inherit" variant="caption" className="uppercase" style={{ color: INK }}>
              Korvane
            </Text>
          </View>
          <Text tone="inherit" className="font-bold text-14" style={{ color: INK }}>
            {t("app.onboarding.permissions.notifications.mock.title")}
          </Text>
          <Text tone="inherit" className="text-12" style={{ color: INK }}>
            {t("app.onboarding.permissions.notifications.mock.body")}
          </Text>
        </View>
        <View className="flex-row flex-wrap justify-center gap-10">
          {Array.from({ length: APPS }, (_, place) => (
            <View key={place} className="h-38 w-38 rounded-10" style={place === OWN_PLACE ? OWN_APP : APP} />
          ))}
        </View>
      </View>
    </PhoneMockup>
  );
}
