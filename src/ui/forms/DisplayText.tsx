import type { ComponentProps } from "react";
import type { StyleProp, TextStyle } from "react-native";
import { useActiveLocale } from "@/i18n/provider";
import { TEXT_DIRECTION } from "@/platform/text/layout-direction";
import { PlatformText } from "@/platform/text/platform-text";
import { ARABIC_FONT_BY_WEIGHT, WORDMARK_FONT_BY_WEIGHT } from "../theme/fonts";

export interface DisplayTextProps extends ComponentProps<typeof PlatformText> {
  latinStyle?: StyleProp<TextStyle>;
  arabicStyle?: StyleProp<TextStyle>;
  latinWeight?: keyof typeof WORDMARK_FONT_BY_WEIGHT;
  arabicWeight?: keyof typeof ARABIC_FONT_BY_WEIGHT;
  uppercase?: boolean;
}

export const useIsArabic = (): boolean => useActiveLocale() === "ar";

/** A headline in the display face. Size, line height and colour are the caller's. */
export function DisplayText({
  latinStyle,
  arabicStyle,
  latinWeight = 700,
  arabicWeight = 800,
  uppercase = true,
  style,
  children,
  ...rest
}: DisplayTextProps) {
  const isArabic = useIsArabic();
  const face = isArabic
    ? { fontFamily: ARABIC_FONT_BY_WEIGHT[arabicWeight], letterSpacing: 0 }
    : { fontFamily: WORDMARK_FONT_BY_WEIGHT[latinWeight] };
  return (
    <PlatformText
      {...rest}
      style={[TEXT_DIRECTION, { fontWeight: "normal" }, face, isArabic ? arabicStyle : latinStyle, style]}
    >
      {uppercase && !isArabic && typeof children === "string" ? children.toUpperCase() : children}
    </PlatformText>
  );
}
