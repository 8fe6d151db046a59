import { Dimensions, type StyleProp, StyleSheet, type TextStyle } from "react-native";

/** Sizes in a style, and how large Android 14 draws them with letters at 130 %. Sizes in between are interpolated. */
const AT_130 = [
  [0, 0],
  [8, 10.4],
  [10, 13],
  [12, 15.6],
  [14, 18.8],
  [18, 21.6],
  [20, 23.6],
  [24, 26.4],
  [30, 30],
  [100, 100],
] as const;

function enlarged(figure: number, fontScale: number): number {
  if (fontScale === 1) return figure;
  if (fontScale !== 1.3) throw new Error(`How Android enlarges letters to ${fontScale} isn't known here`);
  const above = Math.max(
    1,
    AT_130.findIndex(([usual]) => usual >= figure),
  );
  const [[from, least], [to, most]] = [AT_130[above - 1]!, AT_130[above]!];
  return least + ((figure - from) / (to - from)) * (most - least);
}

interface LettersProps {
  style?: StyleProp<TextStyle>;
  allowFontScaling?: boolean;
  maxFontSizeMultiplier?: number | null;
}

/** How large Android draws the letters of a text or a field (`TextAttributeProps.kt`), in points. */
export function drawnLetters({ style, allowFontScaling = true, maxFontSizeMultiplier: most }: LettersProps) {
  const { fontSize = 14, lineHeight = 0, letterSpacing = 0 } = StyleSheet.flatten(style) ?? {};
  const { fontScale } = Dimensions.get("window");
  const drawn = (figure: number) => (allowFontScaling ? enlarged(figure, fontScale) : figure);
  return {
    // `maxFontSizeMultiplier` limits the letters, but not the line height.
    size: allowFontScaling && most ? Math.min(drawn(fontSize), fontSize * most) : drawn(fontSize),
    lineHeight: drawn(lineHeight),
    letterSpacing: drawn(letterSpacing),
  };
}
