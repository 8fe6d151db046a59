import { Text as PlatformText, type StyleProp, type TextStyle } from "react-native";
import { useActiveLocale } from "@/i18n/provider";
import { containsArabicScript, fontFamilyFor, scriptFor } from "./theme/type-scale";

export interface SizedTextProps {
  size: number;
  weight?: number;
  className?: string;
  style?: StyleProp<TextStyle>;
  children: string;
}

/** One line at exactly the size that is handed over, for the few places that measure their own text. */
export function SizedText({ size, weight = 400, className, style, children }: SizedTextProps) {
  const language = useActiveLocale();
  const script = containsArabicScript(children) ? "ar" : scriptFor(language);
  return (
    <PlatformText
      numberOfLines={1}
      className={className}
      style={[{ fontFamily: fontFamilyFor(script, weight), fontSize: size }, style]}
    >
      {children}
    </PlatformText>
  );
}
