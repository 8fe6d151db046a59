import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "../../cn";
import { groupedNumber } from "../../grouped-number";
import { Num } from "../../Num";
import { Pressable } from "../../Pressable";
import { SHADOWS } from "../../shadows";
import { useSpokenFigures } from "../../spoken-figures";
import { Text } from "../../Text";
import { useCountUp } from "../../use-count-up";
import { GLASS_SURFACE_CLASSES } from "../glass-classes";

export interface SummaryTileProps {
  label: string;
  /** A number counts up to its value; a text, such as an amount, stands there at once. */
  value: number | string;
  note?: string;
  tone?: "default" | "warn";
  onPress?: () => void;
}

const COUNTS_FOR = 700;

/** A separate component, so that the animation rerenders nothing else. */
const RunningFigure = ({ value }: { value: number }) => groupedNumber(useCountUp(value, COUNTS_FOR));

/** Two tiles share a row. */
export const SummaryGrid = ({ children }: { children?: ReactNode }) => (
  <View className="flex-row flex-wrap gap-10">{children}</View>
);

export function SummaryTile({ label, value, note, tone = "default", onPress }: SummaryTileProps) {
  const say = useSpokenFigures();
  const warns = tone === "warn";
  const look = cn(
    "min-w-0 shrink grow basis-[47%] gap-4 p-16",
    GLASS_SURFACE_CLASSES,
    warns && "border-staff-warning-line",
  );
  const content = (
    <>
      <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.8} className="text-13 text-m-muted">
        {label}
      </Text>
      <Num
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.6}
        accessibilityLabel={typeof value === "number" ? say(groupedNumber(value)) : undefined}
        className={cn("font-semibold text-22", warns && "text-staff-warning-ink dark:text-warning-on-dark")}
      >
        {typeof value === "number" ? <RunningFigure value={value} /> : value}
      </Num>
      {note ? (
        <Text numberOfLines={2} className="text-12 text-m-muted">
          {note}
        </Text>
      ) : null}
    </>
  );
  return onPress ? (
    <Pressable onPress={onPress} className={look} style={SHADOWS.card}>
      {content}
    </Pressable>
  ) : (
    <View className={look} style={SHADOWS.card}>
      {content}
    </View>
  );
}
