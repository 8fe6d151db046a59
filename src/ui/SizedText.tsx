import type { StyleProp, TextStyle } from "react-native";
import { useActiveLocale } from "@/i18n/provider";
import { ShrinkingText } from "./ShrinkingText";
import { containsArabicScript, fontFamilyFor, scriptFor } from "./theme/type-scale";

export interface SizedTextProps {
  size: number;
  weight?: number;
  className?: string;
  style?: StyleProp<TextStyle>;
  /** Whether the text follows the system's font size. */
  allowFontScaling?: boolean;
  children: string;
}

/** A single line at exactly the given size, or at a smaller one if it doesn't fit. */
export function SizedText({
  size,
  weight = 400,
  className,
  style,
  allowFontScaling,
  children,
}: SizedTextProps) {
  const language = useActiveLocale();
  const script = containsArabicScript(children) ? "ar" : scriptFor(language);
  return (
    <ShrinkingText
      allowFontScaling={allowFontScaling}
      className={className}
      style={[{ fontFamily: fontFamilyFor(script, weight), fontSize: size }, style]}
    >
      {children}
    </ShrinkingText>
  );
}
