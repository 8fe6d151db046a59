import type { ComponentProps, Ref } from "react";
import { StyleSheet } from "react-native";
import { PlatformText } from "@/platform/text/platform-text";
import { useShrinkToFit } from "@/platform/text/shrink-to-fit";
import { textOf } from "./text-of";

type LineRef = Ref<PlatformText> | undefined;

/** Merges two refs: browsers measure the line by one, and a heading has another. */
function both(one: LineRef, other: LineRef): LineRef {
  if (typeof one !== "function" || typeof other !== "function") return one ?? other;
  return (line) => {
    const ends = [one(line), other(line)];
    return () => {
      for (const end of ends) end?.();
    };
  };
}

/** Shrinks a text to fit into one line, down to `minimumFontScale`; below that it is truncated. */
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
