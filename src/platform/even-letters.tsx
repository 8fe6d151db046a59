import type { ComponentProps } from "react";
import { StyleSheet, Text, type TextProps } from "react-native";
import { useLetterScale } from "./letter-scale";

type Letters = Pick<TextProps, "style" | "allowFontScaling" | "maxFontSizeMultiplier">;

/**
 * From Android 14 on, large letters grow less than small ones, and a line's height, the larger figure of the two, less
 * than its letters: their feet would be cut. So all that belongs to letters grows here, by one factor.
 */
export function useEvenLetters<Props extends Letters>(props: Props): Props {
  const wanted = useLetterScale();
  const { style, allowFontScaling = true, maxFontSizeMultiplier: most } = props;
  if (wanted === 1 || !allowFontScaling) return props;
  const { fontSize, lineHeight, letterSpacing } = StyleSheet.flatten(style) ?? {};
  // A piece within a text has the size of the text around it.
  if (fontSize === undefined) return props;
  const scale = most ? Math.min(wanted, Math.max(1, most)) : wanted;
  const grown = {
    fontSize: fontSize * scale,
    ...(lineHeight !== undefined && { lineHeight: lineHeight * scale }),
    ...(letterSpacing !== undefined && { letterSpacing: letterSpacing * scale }),
  };
  return { ...props, allowFontScaling: false, style: [style, grown] };
}

/** The phone's own text, on which all of the app's stand. Its size comes by style, never by a class. */
export const PlatformText = (props: ComponentProps<typeof Text>) => <Text {...useEvenLetters(props)} />;
export type PlatformText = Text;
