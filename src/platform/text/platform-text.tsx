import type { ComponentProps } from "react";
import { StyleSheet, Text, type TextProps } from "react-native";
import { useFontScale } from "./font-scale";

type Letters = Pick<TextProps, "style" | "allowFontScaling" | "maxFontSizeMultiplier">;

/**
 * From Android 14 on, fonts scale non-linearly: large sizes grow less than small ones. So a line's height, the larger
 * number, grows less than its letters, whose lower ends would be cut off. Therefore all font measures are scaled here,
 * by one factor.
 */
export function useEvenFontScaling<Props extends Letters>(props: Props): Props {
  const wanted = useFontScale();
  const { style, allowFontScaling = true, maxFontSizeMultiplier: most } = props;
  if (wanted === 1 || !allowFontScaling) return props;
  const { fontSize, lineHeight, letterSpacing } = StyleSheet.flatten(style) ?? {};
  // Nested text inherits the size of the text around it.
  if (fontSize === undefined) return props;
  const scale = most ? Math.min(wanted, Math.max(1, most)) : wanted;
  const grown = {
    fontSize: fontSize * scale,
    ...(lineHeight !== undefined && { lineHeight: lineHeight * scale }),
    ...(letterSpacing !== undefined && { letterSpacing: letterSpacing * scale }),
  };
  return { ...props, allowFontScaling: false, style: [style, grown] };
}

/** The native text, on which all texts of the app are based. Its size has to come by `style`, never by a class. */
export const PlatformText = (props: ComponentProps<typeof Text>) => <Text {...useEvenFontScaling(props)} />;
export type PlatformText = Text;
