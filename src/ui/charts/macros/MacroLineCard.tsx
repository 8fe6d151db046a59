import { View } from "react-native";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import { useI18n } from "@/i18n/provider";
import { groupedNumber } from "../../grouped-number";
import { Num } from "../../Num";
import { useSpokenFigures } from "../../spoken-figures";
import { Text } from "../../Text";
import { TABULAR_NUMS } from "../../tabular-nums";
import { useAppTheme } from "../../theme/ThemeProvider";
import { MacroName } from "./MacroName";
import { LINE_ORDER, type MacroAmounts, type MacroKey, type MacroShares, shareOf } from "./macro-shares";
import { useAnimatedNumber } from "./use-animated-number";
import { useGrowing } from "./use-growing";

const GAP = 3;

function LineSegment({ macroKey, percent, index }: { macroKey: MacroKey; percent: number; index: number }) {
  const { macro } = useAppTheme();
  const width = useGrowing(percent, index);
  const grown = useAnimatedStyle(() => ({ width: `${Math.max(0, width.get())}%` }));
  return <Animated.View style={[{ height: "100%", backgroundColor: macro(macroKey).ink }, grown]} />;
}

function Legend({ macroKey, grams }: { macroKey: MacroKey; grams: unknown }) {
  const { t } = useI18n();
  const { macro } = useAppTheme();
  return (
    <View accessible className="shrink flex-row flex-wrap gap-x-3">
      <View className="shrink flex-row items-center gap-6">
        <View className="h-8 w-8 rounded-full" style={{ backgroundColor: macro(macroKey).ink }} />
        <MacroName macroKey={macroKey} variant="caption" className="shrink" />
      </View>
      <Text variant="caption" numberOfLines={1} style={TABULAR_NUMS}>
        {`${Math.round(Number(grams) || 0)} ${t("coach.nutrition.units.g")}`}
      </Text>
    </View>
  );
}

export interface MacroLineCardProps {
  macros: MacroAmounts;
  shares: MacroShares;
  /** After "kcal". */
  caption?: string;
}

/** Calories above a bar that is divided among the macros. It has no background of its own. */
export function MacroLineCard({ macros, shares, caption }: MacroLineCardProps) {
  const { t } = useI18n();
  const say = useSpokenFigures();
  const calories = useAnimatedNumber(macros.calories);
  const segments = LINE_ORDER.filter((key) => shareOf(shares, key) > 0);
  return (
    <View className="gap-12">
      <View className="flex-row items-baseline gap-6">
        <Num accessibilityLabel={say(groupedNumber(calories))} className="font-bold text-36">
          {groupedNumber(calories)}
        </Num>
        <Text tone="secondary">{[t("coach.nutrition.kcal"), caption].filter(Boolean).join(" ")}</Text>
      </View>
      <View
        className="h-10 flex-row overflow-hidden rounded-full bg-m-action"
        style={{ columnGap: segments.length > 1 ? GAP : 0 }}
      >
        {segments.map((key, index) => (
          <LineSegment key={key} macroKey={key} percent={shareOf(shares, key)} index={index} />
        ))}
      </View>
      <View className="flex-row justify-between gap-8">
        {LINE_ORDER.map((key) => (
          <Legend key={key} macroKey={key} grams={macros[key]} />
        ))}
      </View>
    </View>
  );
}
