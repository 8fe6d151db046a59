import type { ComponentProps } from "react";
import { ALIGN_TO_START, isRtlLayout } from "@/platform/text/layout-direction";
import { PlatformText } from "@/platform/text/platform-text";
import { FIGURE_FONT } from "./display-fonts";

export interface FigureTextProps extends ComponentProps<typeof PlatformText> {
  size?: number;
  lineHeight?: number;
}

/** A figure of any size: left to right in every language, with digits of equal width. */
export function FigureText({ size = 18, lineHeight = 24, style, ...rest }: FigureTextProps) {
  return (
    <PlatformText
      {...rest}
      style={[
        { writingDirection: "ltr", textAlign: isRtlLayout ? ALIGN_TO_START : undefined },
        { fontFamily: FIGURE_FONT, fontSize: size, lineHeight, fontWeight: "normal" },
        { fontVariant: ["tabular-nums"] },
        style,
      ]}
    />
  );
}
