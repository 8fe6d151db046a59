import { View } from "react-native";
import { FigureText } from "@/ui/forms/FigureText";
import { Text } from "@/ui/Text";

const LEFT_TO_RIGHT = { direction: "ltr" } as const;

/** The value under the ruler's indicator, in large. */
export const RulerFigure = ({ figure, unit }: { figure: string; unit: string }) => (
  <View
    className="flex-row items-baseline justify-center gap-6"
    style={LEFT_TO_RIGHT}
    // Hidden, because screen readers get the value from the ruler.
    accessibilityElementsHidden
    importantForAccessibility="no-hide-descendants"
    aria-hidden
  >
    <FigureText size={56} lineHeight={64} className="font-bold text-ink" style={{ letterSpacing: -1 }}>
      {figure}
    </FigureText>
    <Text tone="inherit" className="font-semibold text-20 text-brand-text">
      {unit}
    </Text>
  </View>
);
