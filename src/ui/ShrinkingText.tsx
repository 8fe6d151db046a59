import type { ComponentProps } from "react";
import { StyleSheet } from "react-native";
import { PlatformText } from "@/platform/even-letters";
import { useShrinkToFit } from "@/platform/shrink-to-fit";
import { textOf } from "./text-of";

/** One line that gets smaller letters where it doesn't fit, down to `minimumFontScale`; after that it is cut. */
export function ShrinkingText({
  adjustsFontSizeToFit: _,
  minimumFontScale,
  style,
  children,
  ...rest
}: ComponentProps<typeof PlatformText>) {
  const { share, props } = useShrinkToFit(textOf(children) ?? "", minimumFontScale);
  const { fontSize = 14 } = StyleSheet.flatten(style);
  return (
    <PlatformText
      {...rest}
      {...props}
      numberOfLines={1}
      style={share === 1 ? style : [style, { fontSize: fontSize * share }]}
    >
      {children}
    </PlatformText>
  );
}
