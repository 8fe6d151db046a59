import type { ComponentProps } from "react";
import { PlatformText } from "@/platform/even-letters";
import { ALIGN_TO_START, startedRightToLeft } from "@/platform/layout-direction";
import { FIGURE_FONT } from "./display-fonts";

export interface FigureTextProps extends ComponentProps<typeof PlatformText> {
  size?: number;
  lineHeight?: number;
}

/** A figure of any size. It reads left to right in every language, its digits one as wide as the other. */
export function FigureText({ size = 18, lineHeight = 24, style, ...rest }: FigureTextProps) {
  return (
    <PlatformText
      {...rest}
      style={[
        { writingDirection: "ltr", textAlign: startedRightToLeft ? ALIGN_TO_START : undefined },
        { fontFamily: FIGURE_FONT, fontSize: size, lineHeight, fontWeight: "normal" },
        { fontVariant: ["tabular-nums"] },
        style,
      ]}
    />
  );
}
