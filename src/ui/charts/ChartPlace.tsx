import { type ReactNode, useState } from "react";
import { View } from "react-native";

interface ChartPlaceProps {
  height: number;
  accessibilityLabel: string | undefined;
  /** Said after the label. */
  said: string;
  /** Draws the chart, once it is known how wide it may be. */
  children: (width: number) => ReactNode;
}

/** Gives a chart the width of its place. */
export function ChartPlace({ height, accessibilityLabel, said, children }: ChartPlaceProps) {
  const [width, setWidth] = useState(0);
  return (
    <View
      accessible={accessibilityLabel !== undefined}
      accessibilityRole="image"
      accessibilityLabel={accessibilityLabel}
      aria-valuetext={said}
      className="w-full"
      style={{ height }}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
    >
      {width > 0 ? children(width) : null}
    </View>
  );
}
