import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { ScrollView, View } from "react-native";
import { withNumber } from "@/domain/onboarding/number-range";
import { emitAppEvent, onAppEvent } from "@/platform/events";
import { adjustable } from "@/ui/adjustable";
import { feedback } from "@/ui/feedback";
import { useFontScaledSize } from "@/ui/font-scaling";
import { Text } from "@/ui/Text";
import { useSnapScroll } from "@/ui/use-snap-scroll";
import { useWheelRowHeight, WheelRow } from "./WheelRow";

interface WheelPickerProps {
  values: readonly number[];
  value: number | undefined;
  onChange: (value: number) => void;
  /** Shown beside the chosen number. */
  unit?: string;
  ariaLabel: string;
  formatValue?: (value: number) => string;
}

const VISIBLE_ROWS = 5;
const UNIT_OFFSET = 36;
const DIGIT_WIDTH = 9.5;

// Only the rows near the band are rendered, in blocks: a long list opens at once, and a fling finds the next rows
// ready.
const BLOCK = 8;
const AHEAD = 16;

function drawnRows(middle: number, count: number): number[] {
  const block = Math.floor(middle / BLOCK) * BLOCK;
  const first = Math.max(0, block - AHEAD);
  const end = Math.min(count, block + BLOCK + AHEAD);
  return Array.from({ length: Math.max(0, end - first) }, (_, index) => first + index);
}

const LEFT_TO_RIGHT = { direction: "ltr" } as const;

const STOP = "korvane:stop-wheels";
const READ = "korvane:read-wheels";

/** Stops wheels that are still moving. Each reports the number in its band. */
export const stopWheels = (): void => emitAppEvent(STOP);

/**
 * Makes wheels that are still turning report the number in their band. They aren't stopped, which would interrupt the
 * finger on them.
 */
export const readWheels = (): void => emitAppEvent(READ);

/** A list of numbers that turns under a band. It reports a number when it comes to rest, or at `readWheels`. */
export function WheelPicker({
  values: range,
  value,
  onChange,
  unit = "",
  ariaLabel,
  formatValue = String,
}: WheelPickerProps) {
  // A value that isn't in the range gets a row of its own, and keeps it while others are tried.
  const [extraValue, setExtraValue] = useState(value);
  if (extraValue !== value && value !== undefined && !range.includes(value)) setExtraValue(value);
  const values = withNumber(range, extraValue);
  const rowHeight = useWheelRowHeight();
  const bandTop = Math.floor(VISIBLE_ROWS / 2) * rowHeight;
  const list = useRef<ScrollView>(null);
  /** The row in the band while a person turns the wheel, otherwise null. */
  const [turning, setTurning] = useState<number | null>(null);
  const lastRow = useRef(0);
  const animatesNextScroll = useRef(false);

  const chosen = Math.max(0, value === undefined ? 0 : values.indexOf(value));
  const shown = turning ?? chosen;
  const isTurning = turning !== null;
  const rowAt = (offset: number) =>
    Math.min(Math.max(Math.round(offset / rowHeight), 0), Math.max(0, values.length - 1));
  const report = (row: number) => {
    const next = values[row];
    if (next !== undefined) onChange(next);
  };
  const settle = (row: number) => {
    animatesNextScroll.current = true;
    setTurning(null);
    if (values[row] !== value) report(row);
  };

  // If the user leaves the page while the wheel is still moving, the number in the band is chosen.
  const stop = useEffectEvent(() => turning !== null && settle(turning));
  useEffect(() => onAppEvent(STOP, () => void stop()), []);
  const reportTurning = useEffectEvent(
    () => turning !== null && values[turning] !== value && report(turning),
  );
  useEffect(() => onAppEvent(READ, () => void reportTurning()), []);
  useEffect(() => () => void stop(), []);

  const scroll = useSnapScroll({
    interval: rowHeight,
    onBegin: () => {
      lastRow.current = chosen;
      setTurning(chosen);
    },
    onScroll: (offset, isByHand) => {
      const row = rowAt(offset);
      if (!isByHand || row === lastRow.current) return;
      lastRow.current = row;
      setTurning(row);
      feedback("tick");
    },
    onRest: (offset, isInPlace) => {
      const row = rowAt(offset);
      if (isInPlace) list.current?.scrollTo({ y: row * rowHeight, animated: true });
      settle(row);
    },
  });

  useLayoutEffect(() => {
    // The wheel isn't moved while the user is turning it.
    if (isTurning) return;
    list.current?.scrollTo({ y: chosen * rowHeight, animated: animatesNextScroll.current });
    animatesNextScroll.current = false;
  }, [chosen, isTurning, rowHeight]);

  const tap = (row: number) => {
    if (values[row] !== value) feedback("tick");
    report(row);
  };
  const step = (direction: 1 | -1) => {
    if (chosen + direction in values) tap(chosen + direction);
  };

  const longest = Math.max(0, ...values.map((each) => formatValue(each).length));
  const unitOffset = useFontScaledSize(Math.max(UNIT_OFFSET, longest * DIGIT_WIDTH), UNIT_OFFSET);
  const spoken = `${value === undefined ? "" : formatValue(value)} ${unit}`.trim();
  return (
    <View
      {...adjustable({ label: ariaLabel, value: spoken, step })}
      style={{ height: VISIBLE_ROWS * rowHeight }}
    >
      <View
        className="absolute inset-x-0 rounded-full bg-m-action"
        style={{ top: bandTop, height: rowHeight }}
      />
      {/* A screen reader finds the wheel, not each of its numbers. */}
      <View aria-hidden className="flex-1">
        <ScrollView
          {...scroll}
          ref={list}
          nestedScrollEnabled
          overScrollMode="never"
          showsVerticalScrollIndicator={false}
          contentContainerStyle={{ paddingVertical: bandTop }}
        >
          <View style={{ height: values.length * rowHeight }}>
            {drawnRows(shown, values.length).map((row) => (
              <WheelRow
                key={row}
                row={row}
                height={rowHeight}
                text={formatValue(values[row] ?? 0)}
                distance={Math.min(Math.abs(row - shown), 3)}
                isChosen={row === shown && !isTurning}
                onPress={tap}
              />
            ))}
          </View>
        </ScrollView>
      </View>
      {unit ? (
        <View
          pointerEvents="none"
          className="absolute inset-x-0 justify-center"
          style={[LEFT_TO_RIGHT, { top: bandTop, height: rowHeight }]}
        >
          <View className="absolute" style={{ left: "50%" }}>
            <Text tone="secondary" className="font-semibold text-16" style={{ marginLeft: unitOffset }}>
              {unit}
            </Text>
          </View>
        </View>
      ) : null}
    </View>
  );
}
