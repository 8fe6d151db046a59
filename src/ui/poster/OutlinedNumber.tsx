import { View } from "react-native";
import Svg, { Text } from "react-native-svg";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { DISPLAY_LATIN_FONT } from "../forms/display-fonts";

interface OutlinedNumberProps {
  value: string;
  strokeColor: string;
  fontSize: number;
  offsetEnd: number;
  offsetTop: number;
}

/** A huge figure in outline, cropped by the poster's corner. */
export function OutlinedNumber({ value, strokeColor, fontSize, offsetEnd, offsetTop }: OutlinedNumberProps) {
  const width = Math.round(1.29 * fontSize);
  return (
    <View
      pointerEvents="none"
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      className="absolute"
      style={{ width, height: fontSize, top: offsetTop, end: offsetEnd, direction: "ltr" }}
    >
      <Svg width={width} height={fontSize}>
        <Text
          x={isRtlLayout ? 0 : width}
          y={Math.round(0.85 * fontSize)}
          textAnchor={isRtlLayout ? "start" : "end"}
          fontFamily={DISPLAY_LATIN_FONT}
          fontSize={fontSize}
          letterSpacing={-0.04 * fontSize}
          fill="none"
          stroke={strokeColor}
          strokeWidth={2}
        >
          {value}
        </Text>
      </Svg>
    </View>
  );
}
