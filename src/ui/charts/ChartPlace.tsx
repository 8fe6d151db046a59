import { type ReactNode, useState } from "react";
import { View } from "react-native";

interface ChartPlaceProps {
  height: number;
  accessibilityLabel: string | undefined;
  /** Read out after the label. */
  said: string;
  /** Renders the chart, once its width has been measured. */
  children: (width: number) => ReactNode;
}

/** Measures the width that a chart can take. */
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
