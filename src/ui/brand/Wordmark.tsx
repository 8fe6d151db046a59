import type { ComponentProps } from "react";
import { PlatformText } from "@/platform/even-letters";
import { cn } from "../cn";
import { type WordmarkSize, wordmarkStyleFor } from "../theme/type-scale";

export interface WordmarkProps extends Omit<ComponentProps<typeof PlatformText>, "children"> {
  size?: WordmarkSize;
}

export function Wordmark({ size, className, style, ...rest }: WordmarkProps) {
  return (
    <PlatformText
      accessibilityRole="text"
      // It is a picture of letters, and leaves its room to what stands beside it.
      allowFontScaling={false}
      {...rest}
      className={cn("text-ink", className)}
      style={[style, wordmarkStyleFor(size), { writingDirection: "ltr" }]}
    >
      KORVANE
    </PlatformText>
  );
}
