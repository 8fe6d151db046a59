import type { ComponentProps } from "react";
import { Text } from "react-native";
import { cn } from "../cn";
import { type WordmarkSize, wordmarkStyleFor } from "../theme/type-scale";

export interface WordmarkProps extends Omit<ComponentProps<typeof Text>, "children"> {
  size?: WordmarkSize;
}

export function Wordmark({ size, className, style, ...rest }: WordmarkProps) {
  return (
    <Text
      accessibilityRole="text"
      {...rest}
      className={cn("text-ink", className)}
      style={[style, wordmarkStyleFor(size), { writingDirection: "ltr" }]}
    >
      KORVANE
    </Text>
  );
}
