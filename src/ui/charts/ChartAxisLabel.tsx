import { Text as PlatformText } from "react-native";
import { useActiveLocale } from "@/i18n/provider";
import { ALIGN_TO_START, startedRightToLeft } from "@/platform/layout-direction";
import { containsArabicScript, numberStyleFor, textStyleFor } from "../theme/type-scale";

const WIDTH = 80;
const TO_THE_RIGHT = startedRightToLeft ? ALIGN_TO_START : "right";

interface ChartAxisLabelProps {
  /** The middle of the label, from the chart's left edge in either direction. */
  centerX: number;
  /** Where the chart ends: a label doesn't stand out beyond it. */
  chartWidth: number;
  bottom?: number;
  color: string;
  children: string;
}

/** The small label under a chart's point. */
export function ChartAxisLabel({ centerX, chartWidth, bottom = 0, color, children }: ChartAxisLabelProps) {
  const language = useActiveLocale();
  const standsOut = centerX + WIDTH / 2 > chartWidth;
  const leftEdge = standsOut ? chartWidth - WIDTH : centerX - WIDTH / 2;
  return (
    <PlatformText
      numberOfLines={1}
      allowFontScaling={false}
      style={[
        containsArabicScript(children)
          ? textStyleFor({ language, role: "caption", children })
          : numberStyleFor({ size: "sm" }),
        { position: "absolute", width: WIDTH, bottom, textAlign: standsOut ? TO_THE_RIGHT : "center", color },
        // Right to left, the end is the left side.
        startedRightToLeft ? { end: leftEdge } : { start: leftEdge },
      ]}
    >
      {children}
    </PlatformText>
  );
}
