import { useRef, useState } from "react";
import { type LayoutChangeEvent, ScrollView, View } from "react-native";
import { clamp, roundTo } from "@/domain/numbers";
import { adjustable } from "@/ui/adjustable";
import { haptics } from "@/ui/haptics";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";
import { useSnapScroll } from "@/ui/use-snap-scroll";
import { RulerSegment, SEGMENT_WIDTH, TICK_SPACING, useRulerHeight } from "./RulerSegment";

interface WeightRulerProps {
  /** The initial value. Later changes are ignored: another value needs a new `key`. */
  value: number;
  minimum: number;
  maximum: number;
  /** Called for every tenth that passes under the indicator. */
  onChange: (value: number) => void;
  accessibilityLabel: string;
  accessibilityValueText: string;
}

// Only the segments around the indicator are drawn, in blocks: the ruler opens at once, and has enough of them ahead
// for a fling.
const SEGMENTS_PER_BLOCK = 4;
const EXTRA_SEGMENTS = 10;

const LEFT_TO_RIGHT = { direction: "ltr" } as const;

function Segments({ first, end, maximum }: { first: number; end: number; maximum: number }) {
  const { isDark } = useAppTheme();
  const minor = semanticColor("ink-3", isDark);
  const major = semanticColor("ink-2", isDark);
  return Array.from({ length: end - first }, (_, index) => (
    <RulerSegment
      key={first + index}
      kilogram={first + index}
      isLast={first + index === maximum}
      minorColor={minor}
      majorColor={major}
      labelColor={major}
    />
  ));
}

/**
 * A ruler that scrolls under a fixed indicator, with a tick for each tenth. It runs left to right in every language.
 */
export function WeightRuler({
  value,
  minimum,
  maximum,
  onChange,
  accessibilityLabel,
  accessibilityValueText,
}: WeightRulerProps) {
  const list = useRef<ScrollView>(null);
  const reported = useRef(value);
  const [width, setWidth] = useState(0);
  const height = useRulerHeight();
  const [isReady, setIsReady] = useState(false);
  const [block, setBlock] = useState(() => Math.floor((value - minimum) / SEGMENTS_PER_BLOCK));

  const offsetOf = (place: number) => Math.round((place - minimum) * 10) * TICK_SPACING;
  const report = (next: number) => {
    if (next === reported.current) return;
    reported.current = next;
    void haptics.selection();
    onChange(next);
  };
  const read = (offset: number) =>
    report(clamp(roundTo(minimum + Math.round(offset / TICK_SPACING) / 10, 1), minimum, maximum));

  const scroll = useSnapScroll({
    interval: TICK_SPACING,
    horizontal: true,
    onScroll: (offset, isByHand) => {
      setBlock(Math.floor(Math.max(0, offset) / SEGMENT_WIDTH / SEGMENTS_PER_BLOCK));
      if (isByHand) read(offset);
    },
    onRest: (offset, isInPlace) => {
      read(offset);
      if (isInPlace) list.current?.scrollTo({ x: offsetOf(reported.current), animated: true });
    },
  });

  const step = (direction: 1 | -1) => {
    // Based on the value reported last, because the ruler may still be moving from the previous step.
    const next = clamp(roundTo(reported.current + direction / 10, 1), minimum, maximum);
    report(next);
    list.current?.scrollTo({ x: offsetOf(next), animated: true });
  };
  const jumpToValue = () => {
    list.current?.scrollTo({ x: offsetOf(reported.current), animated: false });
    setIsReady(true);
  };

  const first = Math.max(minimum, minimum + block * SEGMENTS_PER_BLOCK - EXTRA_SEGMENTS);
  const end = Math.min(maximum + 1, minimum + (block + 1) * SEGMENTS_PER_BLOCK + EXTRA_SEGMENTS);
  return (
    <View
      {...adjustable({ label: accessibilityLabel, value: accessibilityValueText, step })}
      onLayout={({ nativeEvent }: LayoutChangeEvent) => setWidth(nativeEvent.layout.width)}
      style={[LEFT_TO_RIGHT, { height }]}
    >
      {width > 0 ? (
        <ScrollView
          {...scroll}
          ref={list}
          testID="ruler"
          nestedScrollEnabled
          overScrollMode="never"
          showsHorizontalScrollIndicator={false}
          onContentSizeChange={jumpToValue}
          style={{ opacity: isReady ? 1 : 0 }}
          // The padding lets the first and the last tick reach the indicator.
          contentContainerStyle={{
            paddingLeft: width / 2 - 1,
            paddingRight: width / 2 + 1 - TICK_SPACING,
          }}
        >
          <View
            className="flex-row"
            style={{ width: (maximum - minimum) * SEGMENT_WIDTH + TICK_SPACING, height }}
          >
            <View style={{ width: (first - minimum) * SEGMENT_WIDTH }} />
            <Segments first={first} end={end} maximum={maximum} />
          </View>
        </ScrollView>
      ) : null}
      <View pointerEvents="none" className="absolute inset-x-0 top-0 items-center">
        <View className="h-64 w-6 rounded-full bg-brand" />
      </View>
    </View>
  );
}
