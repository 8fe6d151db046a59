import type { ComponentProps } from "react";
import { ALIGN_TO_START, FIGURE_DIRECTION, isRtlLayout } from "@/platform/text/layout-direction";
import { PlatformText } from "@/platform/text/platform-text";
import { cn } from "./cn";
import { ShrinkingText } from "./ShrinkingText";
import { type TextTone, toneClass } from "./text-tones";
import { type NumSize, numberStyleFor } from "./theme/type-scale";

export interface NumProps extends ComponentProps<typeof PlatformText> {
  size?: NumSize;
  tone?: TextTone;
}

const ALIGNMENT_CLASS = /(^|\s)text-(center|left|right|start|end|justify)(\s|$)/;

/** A figure. It reads left to right in every language. */
export function Num({ size, tone = "primary", className, style, ...rest }: NumProps) {
  const alignToStart = isRtlLayout && !ALIGNMENT_CLASS.test(className ?? "");
  const Line = rest.adjustsFontSizeToFit ? ShrinkingText : PlatformText;
  return (
    <Line
      {...rest}
      className={cn(toneClass(tone), className)}
      style={[
        FIGURE_DIRECTION,
        alignToStart && { textAlign: ALIGN_TO_START },
        style,
        numberStyleFor({ size, className }),
      ]}
    />
  );
}
