import type { ComponentProps, Ref } from "react";
import { StyleSheet } from "react-native";
import { PlatformText } from "@/platform/even-letters";
import { useShrinkToFit } from "@/platform/shrink-to-fit";
import { textOf } from "./text-of";

type LineRef = Ref<PlatformText> | undefined;

/** The browser measures a line by its ref, and a heading has one of its own. */
function both(one: LineRef, other: LineRef): LineRef {
  if (typeof one !== "function" || typeof other !== "function") return one ?? other;
  return (line) => {
    const ends = [one(line), other(line)];
    return () => {
      for (const end of ends) end?.();
    };
  };
}

/** One line that gets smaller letters where it doesn't fit, down to `minimumFontScale`; after that it is cut. */
export function ShrinkingText({
  adjustsFontSizeToFit: _,
  minimumFontScale,
  ref,
  style,
  children,
  ...rest
}: ComponentProps<typeof PlatformText> & { ref?: LineRef }) {
  const { share, props } = useShrinkToFit(textOf(children) ?? "", minimumFontScale);
  const { fontSize = 14 } = StyleSheet.flatten(style);
  return (
    <PlatformText
      {...rest}
      {...props}
      {...{ ref: both(ref, props.ref) }}
      numberOfLines={1}
      style={share === 1 ? style : [style, { fontSize: fontSize * share }]}
    >
      {children}
    </PlatformText>
  );
}
