import { View } from "react-native";
import Svg, { Line, Path } from "react-native-svg";
import { useFontScaledSize } from "@/ui/font-scaling";
import { FigureText } from "@/ui/forms/FigureText";

export const TICK_SPACING = 9;
export const SEGMENT_WIDTH = 10 * TICK_SPACING;

const TOP = 6;
const FIRST = 1;
const LABEL_TOP = 66;
const LABEL = { width: 40, height: 22 };

/** The ticks keep their height, while the labels grow with the system's font size. */
export const useRulerHeight = (): number => LABEL_TOP + useFontScaledSize(LABEL.height, LABEL.height);

const MINOR_TICKS = [1, 2, 3, 4, 5, 6, 7, 8, 9]
  .map((tick) => `M${TICK_SPACING * tick + FIRST} ${TOP}v${tick === 5 ? 32 : 22}`)
  .join("");

interface RulerSegmentProps {
  /** The whole number that it begins with. */
  kilogram: number;
  /** The last segment ends after its first tick. */
  isLast: boolean;
  minorColor: string;
  majorColor: string;
  labelColor: string;
}

/** One whole unit of a ruler. */
export function RulerSegment({ kilogram, isLast, minorColor, majorColor, labelColor }: RulerSegmentProps) {
  const isFifth = kilogram % 5 === 0;
  const labelWidth = useFontScaledSize(LABEL.width, LABEL.width);
  // The label is centred on the first tick, and extends into the segment before.
  const belowFirstTick = { top: LABEL_TOP, left: FIRST - labelWidth / 2, width: labelWidth };
  return (
    <View>
      <Svg width={isLast ? TICK_SPACING : SEGMENT_WIDTH} height={LABEL_TOP}>
        <Line
          x1={FIRST}
          x2={FIRST}
          y1={TOP}
          y2={TOP + (isFifth ? 52 : 44)}
          stroke={majorColor}
          strokeWidth={2.5}
          strokeLinecap="round"
        />
        {isLast ? null : <Path d={MINOR_TICKS} stroke={minorColor} strokeWidth={1.5} strokeLinecap="round" />}
      </Svg>
      <View className="absolute items-center" style={belowFirstTick}>
        <FigureText
          size={isFifth ? 13 : 11}
          lineHeight={LABEL.height}
          className={isFifth ? "font-bold" : "font-normal"}
          style={{ color: labelColor }}
        >
          {String(kilogram)}
        </FigureText>
      </View>
    </View>
  );
}
