import { type ReactNode, useState } from "react";
import { type LayoutChangeEvent, View } from "react-native";
import Svg from "react-native-svg";
import { CHART_HEIGHT } from "./geometry";

/** The width that a box really has, in whole points; 0 until it is known. */
export function useMeasuredWidth() {
  const [width, setWidth] = useState(0);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => setWidth(Math.round(nativeEvent.layout.width));
  return { width, onLayout };
}

/** Renders a chart once its width is known. Hidden from screen readers, which get the values from its card. */
export function ChartBox({ children }: { children: (width: number) => ReactNode }) {
  const { width, onLayout } = useMeasuredWidth();
  return (
    <View aria-hidden onLayout={onLayout} style={{ height: CHART_HEIGHT }}>
      {width > 0 ? (
        <Svg width={width} height={CHART_HEIGHT}>
          {children(width)}
        </Svg>
      ) : null}
    </View>
  );
}
