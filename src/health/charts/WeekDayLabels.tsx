import { useEffect, useRef } from "react";
import { View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from "react-native-reanimated";
import { withUniwind } from "uniwind";
import { fromIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/Text";
import { useMeasuredWidth } from "./ChartBox";
import { slotCentre } from "./geometry";

const Mark = withUniwind(Animated.View);

const MARK_SIZE = 20;
const SLIDING = { damping: 16, stiffness: 220 };
// The oldest day stands at the left in every language, as in the chart above.
const LEFT_TO_RIGHT = { direction: "ltr", height: MARK_SIZE } as const;

interface WeekDayLabelsProps {
  dates: readonly DayKey[];
  todayIso: DayKey;
  selectedIndex?: number | null;
}

/** Jumps to its first place and slides from then on. */
function useMarkStyle(centre: number | null) {
  const shown = useSharedValue(-1);
  const hasPlace = useRef(false);
  useEffect(() => {
    if (centre === null) return;
    shown.set(hasPlace.current ? withSpring(centre, SLIDING) : centre);
    hasPlace.current = true;
  }, [shown, centre]);
  return useAnimatedStyle(() => ({
    opacity: shown.get() < 0 ? 0 : 1,
    transform: [{ translateX: shown.get() - MARK_SIZE / 2 }],
  }));
}

/** A letter for each day, with a mark behind the one that is picked, else behind today. */
export function WeekDayLabels({ dates, todayIso, selectedIndex = null }: WeekDayLabelsProps) {
  const { locale } = useI18n();
  const { width, onLayout } = useMeasuredWidth();
  const marked = selectedIndex ?? dates.indexOf(todayIso);
  const mark = useMarkStyle(width > 0 && marked >= 0 ? slotCentre(marked, dates.length, width) : null);
  const weekday = dateFormatFor(locale, { weekday: "narrow" });
  return (
    <View aria-hidden onLayout={onLayout} className="flex-row" style={LEFT_TO_RIGHT}>
      <Mark
        pointerEvents="none"
        className="absolute top-0 left-0 size-20 rounded-full bg-ink/10"
        style={mark}
      />
      {dates.map((date, index) => (
        <View key={date} className="flex-1 items-center justify-center">
          <Text
            tone={index === marked ? "primary" : "secondary"}
            // Seven of them have to stand side by side.
            maxFontSizeMultiplier={1.25}
            className={cn("text-11", index === marked ? "font-bold" : "font-medium")}
          >
            {weekday.format(fromIsoDate(date))}
          </Text>
        </View>
      ))}
    </View>
  );
}
