import type { ComponentProps } from "react";
import { PlatformText } from "@/platform/text/platform-text";
import { cn } from "../cn";
import { type WordmarkSize, wordmarkStyleFor } from "../theme/type-scale";

export interface WordmarkProps extends Omit<ComponentProps<typeof PlatformText>, "children"> {
  size?: WordmarkSize;
}

export function Wordmark({ size, className, style, ...rest }: WordmarkProps) {
  return (
    <PlatformText
      accessibilityRole="text"
      // A logo, which doesn't grow at the expense of its neighbours.
      allowFontScaling={false}
      {...rest}
      className={cn("text-ink", className)}
      style={[style, wordmarkStyleFor(size), { writingDirection: "ltr" }]}
    >
      KORVANE
    </PlatformText>
  );
}
