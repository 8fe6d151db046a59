import { useEffect } from "react";
import { View } from "react-native";
import Animated, {
  FadeInDown,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import { useI18n } from "@/i18n/provider";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { Num } from "../../Num";
import { Pressable } from "../../Pressable";
import { spokenValue } from "../../spoken-value";
import { useAppTheme } from "../../theme/ThemeProvider";
import { MacroName } from "./MacroName";
import { type MacroAmounts, type MacroKey, type MacroShares, RING_ORDER, shareOf } from "./macro-shares";
import { useAnimatedNumber } from "./use-animated-number";

const DIMMING = { duration: 220 };
const DIMMED = 0.4;
const SWELLING = { damping: 12, stiffness: 220 };
const FOCUSED_SCALE = 1.6;
const STAGGER_MS = 70;
/** Extends the touch area above the first and below the last row: between the rows there is no room. */
const BEYOND = 12;

interface MacroRowProps {
  macroKey: MacroKey;
  grams: unknown;
  percent: number;
  index: number;
  isDimmed: boolean;
  isFocused: boolean;
  onPress?: () => void;
}

function MacroRow({ macroKey, grams, percent, index, isDimmed, isFocused, onPress }: MacroRowProps) {
  const { t } = useI18n();
  const { macro } = useAppTheme();
  const reducedMotion = useReducedMotion();
  const shownPercent = useAnimatedNumber(percent);
  const shownGrams = useAnimatedNumber(grams, 1);
  const opacity = useSharedValue(1);
  const scale = useSharedValue(1);

  useEffect(() => {
    const [light, large] = [isDimmed ? DIMMED : 1, isFocused ? FOCUSED_SCALE : 1];
    opacity.set(reducedMotion ? light : withTiming(light, DIMMING));
    scale.set(reducedMotion ? large : withSpring(large, SWELLING));
  }, [opacity, scale, isDimmed, isFocused, reducedMotion]);
  const row = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  const dot = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));

  const name = t(`coach.nutrition.${macroKey}`);
  const share = `${shownPercent}%`;
  const amount = `${shownGrams} ${t("coach.nutrition.units.g")}`;
  return (
    <Animated.View
      entering={FadeInDown.delay(index * STAGGER_MS)
        .springify()
        .damping(16)}
    >
      <Animated.View style={row}>
        <Pressable
          pressScale="none"
          hitSlop={{ top: index === 0 ? BEYOND : 0, bottom: index === RING_ORDER.length - 1 ? BEYOND : 0 }}
          accessibilityLabel={name}
          accessibilityValue={spokenValue(share, amount)}
          accessibilityState={{ selected: isFocused }}
          onPress={onPress}
          className="min-h-32 flex-row items-center gap-6"
        >
          <Animated.View style={dot}>
            <View className="h-8 w-8 rounded-full" style={{ backgroundColor: macro(macroKey).ink }} />
          </Animated.View>
          {/* Where the name needs the whole width, its figures stand below it. */}
          <View className="min-w-0 flex-1 flex-row flex-wrap items-center justify-end gap-x-6">
            <MacroName macroKey={macroKey} variant="body-sm" className="max-w-full grow" />
            <View className="flex-row items-center gap-6">
              <Num className="text-13 text-ink-2">{share}</Num>
              <View className="min-w-52 items-end">
                <Num className="font-semibold text-14">{amount}</Num>
              </View>
            </View>
          </View>
        </Pressable>
      </Animated.View>
    </Animated.View>
  );
}

export interface MacroBreakdownProps {
  macros: MacroAmounts;
  shares: MacroShares;
  focusedKey?: MacroKey | null;
  onFocus?: (key: MacroKey) => void;
}

export function MacroBreakdown({ macros, shares, focusedKey = null, onFocus }: MacroBreakdownProps) {
  return (
    <View className="min-w-0 flex-1">
      {RING_ORDER.map((key, index) => (
        <MacroRow
          key={key}
          macroKey={key}
          grams={macros[key]}
          percent={shareOf(shares, key)}
          index={index}
          isDimmed={focusedKey !== null && focusedKey !== key}
          isFocused={focusedKey === key}
          onPress={onFocus && (() => onFocus(key))}
        />
      ))}
    </View>
  );
}
