import type { Ref } from "react";
import type { Text, TextProps } from "react-native";

/** For a line whose letters shrink if it doesn't fit. */
export interface ShrinkingLine {
  /** The font size, relative to the original one. */
  readonly share: number;
  readonly props: Pick<TextProps, "ellipsizeMode" | "onLayout" | "onTextLayout"> & { ref?: Ref<Text> };
}

/**
 * The smallest share by default. With a larger font scale letters shrink further, so that what fits at the usual size
 * is never cut off.
 */
export const LEAST_SHARE = 0.6;
