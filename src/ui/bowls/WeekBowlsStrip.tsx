import { View } from "react-native";
import { dateLocaleFor } from "@/i18n/date-locale";
import { useI18n } from "@/i18n/provider";
import { Card } from "../Card";
import { Pressable } from "../Pressable";
import { SizedText } from "../SizedText";
import { useIsDark } from "../theme/ThemeProvider";
import { type SemanticName, semanticColor } from "../theme/tokens";
import { KorvaneBowl, type KorvaneBowlProps } from "./KorvaneBowl";
import type { BowlLoopClock } from "./use-bowl-loop-clock";

/** How a day went; "rest" is a day without training. */
export type DayBowlState = "done" | "part" | "today" | "planned" | "rest" | "missed";

export interface WeekBowlDay {
  iso: string;
  date: Date;
  state: DayBowlState;
  isToday: boolean;
  isOpenable: boolean;
  accessibilityLabel: string;
}

interface BowlLook extends Partial<KorvaneBowlProps> {
  color: SemanticName;
  isFilled?: boolean;
}

const PLAIN: BowlLook = { color: "ink-3" };
const LOOKS: Readonly<Record<DayBowlState, BowlLook>> = {
  done: { color: "brand", isFilled: true, fillShare: 0.55, isSloshing: true, isBlinking: true },
  part: { color: "recovery-partial", isFilled: true, fillShare: 0.3, isSloshing: true, isBlinking: true },
  today: { color: "brand", isPulsing: true, isBlinking: true },
  planned: { color: "ink-3", isDashed: true },
  rest: { color: "ink-3", eyes: "closed" },
  missed: PLAIN,
};

const SIZES = {
  compact: { bowl: 22, space: "gap-2", inset: "px-8 pt-6 pb-4" },
  regular: { bowl: 34, space: "gap-4", inset: "px-10 pt-10 pb-8" },
};

const letters = new Map<string, Intl.DateTimeFormat>();

/** The weekday's letter. The formatters are cached by language. */
function letterOf(date: Date, language: string): string {
  const format =
    letters.get(language) ?? new Intl.DateTimeFormat(dateLocaleFor(language), { weekday: "narrow" });
  letters.set(language, format);
  return format.format(date);
}

export interface WeekBowlsStripProps<Day extends WeekBowlDay> {
  days: readonly Day[];
  clock?: BowlLoopClock;
  /** Only called for days that can be opened. */
  onDayPress?: (day: Day) => void;
  isCompact?: boolean;
  /** Without a card of its own. */
  isEmbedded?: boolean;
}

/** A week in bowls, one for each day. */
export function WeekBowlsStrip<Day extends WeekBowlDay>({
  days,
  clock,
  onDayPress,
  isCompact = false,
  isEmbedded = false,
}: WeekBowlsStripProps<Day>) {
  const { locale } = useI18n();
  const isDark = useIsDark();
  const { bowl, space, inset } = SIZES[isCompact ? "compact" : "regular"];
  const Frame = isEmbedded ? View : Card;
  return (
    <Frame className={`flex-row rounded-16 ${inset}`}>
      {days.map((day, index) => {
        const { color, isFilled, ...look } = LOOKS[day.state] ?? PLAIN;
        const stroke = semanticColor(color, isDark);
        return (
          <Pressable
            key={day.iso}
            pressScale="none"
            hitSlop={{ top: 4, bottom: 4 }}
            disabled={!day.isOpenable}
            accessibilityRole={day.isOpenable ? "button" : "text"}
            accessibilityLabel={day.accessibilityLabel}
            onPress={() => onDayPress?.(day)}
            className={`min-w-0 flex-1 items-center ${space}`}
          >
            <KorvaneBowl
              {...look}
              width={bowl}
              strokeColor={stroke}
              liquidColor={isFilled ? stroke : undefined}
              index={index}
              clock={clock}
            />
            <SizedText
              size={12}
              weight={day.isToday ? 600 : 500}
              className={day.isToday ? "text-brand-text" : "text-ink-3"}
              style={{ lineHeight: 16 }}
            >
              {letterOf(day.date, locale)}
            </SizedText>
          </Pressable>
        );
      })}
    </Frame>
  );
}
