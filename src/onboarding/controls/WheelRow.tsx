import { memo } from "react";
import type { TextStyle } from "react-native";
import { PlatformText } from "@/platform/text/platform-text";
import { useFontScaledSize } from "@/ui/font-scaling";
import { Pressable } from "@/ui/Pressable";
import { fontFamilyFor } from "@/ui/theme/type-scale";

/** The chosen number is the largest. */
export const useWheelRowHeight = (): number => useFontScaledSize(40, 48);

interface WheelRowProps {
  row: number;
  height: number;
  text: string;
  /** Rows between this one and the band; 3 stands for all that lie further away. */
  distance: number;
  /** It is the answer: it lies in the band, and the wheel is at rest. */
  isChosen: boolean;
  onPress: (row: number) => void;
}

const CHOSEN = { size: 30, weight: 700 };
const SIZES = [24, 22, 20, 20];
const FIGURES: TextStyle = { writingDirection: "ltr", fontVariant: ["tabular-nums"] };

/** While the wheel turns, only the rows whose distance changes are drawn again. */
export const WheelRow = memo(function WheelRow({
  row,
  height,
  text,
  distance,
  isChosen,
  onPress,
}: WheelRowProps) {
  const { size, weight } = isChosen ? CHOSEN : { size: SIZES[distance] ?? 20, weight: 500 };
  return (
    <Pressable
      pressScale="none"
      // The wheel as a whole is the control.
      tabIndex={-1}
      accessibilityRole="none"
      onPress={() => onPress(row)}
      className="absolute inset-x-0 items-center justify-center"
      style={{ top: row * height, height }}
    >
      <PlatformText
        className={isChosen ? "text-ink" : "text-ink-3"}
        style={[
          FIGURES,
          { fontFamily: fontFamilyFor("en", weight), fontSize: size },
          distance > 2 && { opacity: 0.3 },
        ]}
      >
        {text}
      </PlatformText>
    </Pressable>
  );
});
