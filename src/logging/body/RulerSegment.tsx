import Svg, { Line, Path, Text as SvgText } from "react-native-svg";
import { FIGURE_FONT } from "@/ui/forms/display-fonts";

export const TICK_SPACING = 9;
export const RULER_HEIGHT = 88;
export const SEGMENT_WIDTH = 10 * TICK_SPACING;

const TOP = 6;
const FIRST = 1;

const MINOR_TICKS = [1, 2, 3, 4, 5, 6, 7, 8, 9]
  .map((tick) => `M${TICK_SPACING * tick + FIRST} ${TOP}v${tick === 5 ? 32 : 22}`)
  .join("");

interface RulerSegmentProps {
  /** The whole number that it begins with. */
  kilogram: number;
  /** The last one ends with its first tick. */
  isLast: boolean;
  minorColor: string;
  majorColor: string;
  labelColor: string;
}

/** One whole unit of a ruler. */
export function RulerSegment({ kilogram, isLast, minorColor, majorColor, labelColor }: RulerSegmentProps) {
  const isFifth = kilogram % 5 === 0;
  return (
    <Svg width={isLast ? TICK_SPACING : SEGMENT_WIDTH} height={RULER_HEIGHT}>
      <Line
        x1={FIRST}
        x2={FIRST}
        y1={TOP}
        y2={TOP + (isFifth ? 52 : 44)}
        stroke={majorColor}
        strokeWidth={2.5}
        strokeLinecap="round"
      />
      {isLast ? null : (
        <>
          <Path d={MINOR_TICKS} stroke={minorColor} strokeWidth={1.5} strokeLinecap="round" />
          <SvgText
            x={FIRST}
            y={80}
            textAnchor="start"
            fill={labelColor}
            fontFamily={FIGURE_FONT}
            fontSize={isFifth ? 13 : 11}
            fontWeight={isFifth ? "700" : "400"}
          >
            {String(kilogram)}
          </SvgText>
        </>
      )}
    </Svg>
  );
}
