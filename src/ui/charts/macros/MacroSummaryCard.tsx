import { useState } from "react";
import { View } from "react-native";
import { Card } from "../../Card";
import { haptics } from "../../haptics";
import { useSpokenFigures } from "../../spoken-figures";
import { Text } from "../../Text";
import { MacroBreakdown } from "./MacroBreakdown";
import { MacroRing } from "./MacroRing";
import type { MacroAmounts, MacroKey, MacroShares } from "./macro-shares";

export interface MacroSummaryCardProps {
  title: string;
  /** At the end of the title's line, with figures that are grouped the English way. */
  trailing?: string;
  macros: MacroAmounts;
  shares: MacroShares;
}

/** An amount of food as a ring of its macros. A tap on one of them shows it alone. */
export function MacroSummaryCard({ title, trailing, macros, shares }: MacroSummaryCardProps) {
  const say = useSpokenFigures();
  const [focusedKey, setFocusedKey] = useState<MacroKey | null>(null);
  const focus = (key: MacroKey | null) => {
    void haptics.selection();
    setFocusedKey(key);
  };
  return (
    <Card className="gap-12 p-16">
      <View className="flex-row items-baseline justify-between gap-8">
        <Text
          variant="overline"
          tone="secondary"
          numberOfLines={1}
          className="shrink uppercase tracking-wide6"
        >
          {title}
        </Text>
        {trailing ? (
          <Text accessibilityLabel={say(trailing)} variant="caption" tone="secondary" numberOfLines={1}>
            {trailing}
          </Text>
        ) : null}
      </View>
      <View className="flex-row items-center gap-14">
        <MacroRing
          shares={shares}
          macros={macros}
          focusedKey={focusedKey}
          onPress={() => focusedKey && focus(null)}
        />
        <MacroBreakdown
          macros={macros}
          shares={shares}
          focusedKey={focusedKey}
          onFocus={(key) => focus(key === focusedKey ? null : key)}
        />
      </View>
    </Card>
  );
}
