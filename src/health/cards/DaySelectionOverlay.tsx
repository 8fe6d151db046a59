import { View } from "react-native";
import { fromIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";

const LONG_DAY = { weekday: "long", day: "numeric", month: "short" } as const;

interface DaySelectionOverlayProps {
  dates: readonly DayKey[];
  /** A day's value for screen readers. */
  saidOf: (index: number) => string;
  selectedIndex: number | null;
  onSelect: (index: number) => void;
}

/** A button over each day of a chart and its labels. */
export function DaySelectionOverlay({ dates, saidOf, selectedIndex, onSelect }: DaySelectionOverlayProps) {
  const { locale } = useI18n();
  const named = dateFormatFor(locale, LONG_DAY);
  return (
    <View className="absolute inset-0 flex-row" style={{ direction: "ltr" }}>
      {dates.map((date, index) => (
        <Pressable
          key={date}
          pressScale="none"
          className="flex-1"
          accessibilityLabel={named.format(fromIsoDate(date))}
          accessibilityValue={spokenValue(saidOf(index))}
          accessibilityState={{ selected: selectedIndex === index }}
          onPress={() => onSelect(index)}
        />
      ))}
    </View>
  );
}
