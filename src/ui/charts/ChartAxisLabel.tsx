import { useActiveLocale } from "@/i18n/provider";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { PlatformText } from "@/platform/text/platform-text";
import { containsArabicScript, numberStyleFor, textStyleFor } from "../theme/type-scale";

const WIDEST = 100;
/** As wide as a letter gets, on average. */
const LETTER = 9;

interface ChartAxisLabelProps {
  /** The middle of the label, from the chart's left edge in either direction. */
  centerX: number;
  /** The label is kept within this width. */
  chartWidth: number;
  bottom?: number;
  color: string;
  children: string;
}

/** The small label under a chart's point. */
export function ChartAxisLabel({ centerX, chartWidth, bottom = 0, color, children }: ChartAxisLabelProps) {
  const language = useActiveLocale();
  const width = Math.min(WIDEST, children.length * LETTER);
  const leftEdge = Math.max(0, Math.min(centerX - width / 2, chartWidth - width));
  return (
    <PlatformText
      numberOfLines={1}
      allowFontScaling={false}
      style={[
        containsArabicScript(children)
          ? textStyleFor({ language, role: "caption", children })
          : numberStyleFor({ size: "sm" }),
        { position: "absolute", width, bottom, textAlign: "center", color },
        // Right to left, the end is the left side.
        isRtlLayout ? { end: leftEdge } : { start: leftEdge },
      ]}
    >
      {children}
    </PlatformText>
  );
}
