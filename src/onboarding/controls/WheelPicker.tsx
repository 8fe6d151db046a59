import { useLayoutEffect, useRef, useState } from "react";
import { ScrollView, View } from "react-native";
import { adjustable } from "@/ui/adjustable";
import { feedback } from "@/ui/feedback";
import { Text } from "@/ui/Text";
import { useHandScroll } from "@/ui/use-hand-scroll";
import { ROW_HEIGHT, WheelRow } from "./WheelRow";

interface WheelPickerProps {
  values: readonly number[];
  value: number | undefined;
  onChange: (value: number) => void;
  /** Stands beside the chosen number. */
  unit?: string;
  ariaLabel: string;
  formatValue?: (value: number) => string;
}

const VISIBLE_ROWS = 5;
const HEIGHT = VISIBLE_ROWS * ROW_HEIGHT;
const BAND_TOP = Math.floor(VISIBLE_ROWS / 2) * ROW_HEIGHT;
const UNIT_OFFSET = 36;
const DIGIT_WIDTH = 9.5;

// Rows are drawn by blocks around the band: a long list opens at once, and a fling finds the next rows there.
const BLOCK = 8;
const AHEAD = 16;

function drawnRows(middle: number, count: number): number[] {
  const block = Math.floor(middle / BLOCK) * BLOCK;
  const first = Math.max(0, block - AHEAD);
  const end = Math.min(count, block + BLOCK + AHEAD);
  return Array.from({ length: Math.max(0, end - first) }, (_, index) => first + index);
}

const LEFT_TO_RIGHT = { direction: "ltr" } as const;

/** A list of numbers that turns under a band. It reports a number once, when it has come to rest. */
export function WheelPicker({
  values,
  value,
  onChange,
  unit = "",
  ariaLabel,
  formatValue = String,
}: WheelPickerProps) {
  const list = useRef<ScrollView>(null);
  /** The row in the band while a person turns the wheel, otherwise null. */
  const [turning, setTurning] = useState<number | null>(null);
  const lastRow = useRef(0);
  const glides = useRef(false);

  const chosen = Math.max(0, value === undefined ? 0 : values.indexOf(value));
  const shown = turning ?? chosen;
  const isTurning = turning !== null;
  const rowAt = (offset: number) =>
    Math.min(Math.max(Math.round(offset / ROW_HEIGHT), 0), Math.max(0, values.length - 1));
  const report = (row: number) => {
    const next = values[row];
    if (next !== undefined) onChange(next);
  };

  const scroll = useHandScroll({
    interval: ROW_HEIGHT,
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
    onRest: (offset) => {
      const row = rowAt(offset);
      glides.current = true;
      setTurning(null);
      if (values[row] !== value) report(row);
    },
  });

  useLayoutEffect(() => {
    // Under a person's hand the wheel stays where it is held.
    if (isTurning) return;
    list.current?.scrollTo({ y: chosen * ROW_HEIGHT, animated: glides.current });
    glides.current = false;
  }, [chosen, isTurning]);

  const tap = (row: number) => {
    if (values[row] !== value) feedback("tick");
    report(row);
  };
  const step = (direction: 1 | -1) => {
    if (chosen + direction in values) tap(chosen + direction);
  };

  const longest = Math.max(0, ...values.map((each) => formatValue(each).length));
  const spoken = `${value === undefined ? "" : formatValue(value)} ${unit}`.trim();
  return (
    <View {...adjustable({ label: ariaLabel, value: spoken, step })} style={{ height: HEIGHT }}>
      <View
        className="absolute inset-x-0 rounded-full bg-m-action"
        style={{ top: BAND_TOP, height: ROW_HEIGHT }}
      />
      <ScrollView
        {...scroll}
        ref={list}
        nestedScrollEnabled
        overScrollMode="never"
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{ paddingVertical: BAND_TOP }}
      >
        <View style={{ height: values.length * ROW_HEIGHT }}>
          {drawnRows(shown, values.length).map((row) => (
            <WheelRow
              key={row}
              row={row}
              text={formatValue(values[row] ?? 0)}
              distance={Math.min(Math.abs(row - shown), 3)}
              isChosen={row === shown && !isTurning}
              onPress={tap}
            />
          ))}
        </View>
      </ScrollView>
      {unit ? (
        <View
          pointerEvents="none"
          className="absolute inset-x-0 justify-center"
          style={[LEFT_TO_RIGHT, { top: BAND_TOP, height: ROW_HEIGHT }]}
        >
          <View className="absolute" style={{ left: "50%" }}>
            <Text
              tone="secondary"
              className="font-semibold text-16"
              style={{ marginLeft: Math.max(UNIT_OFFSET, longest * DIGIT_WIDTH) }}
            >
              {unit}
            </Text>
          </View>
        </View>
      ) : null}
    </View>
  );
}
