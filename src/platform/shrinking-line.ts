import type { Ref } from "react";
import type { Text, TextProps } from "react-native";

/** What a line needs that gets smaller letters where it doesn't fit. */
export interface ShrinkingLine {
  /** The size of its letters, as a share of their own. */
  readonly share: number;
  readonly props: Pick<TextProps, "ellipsizeMode" | "onLayout" | "onTextLayout"> & { ref?: Ref<Text> };
}

/** How far letters shrink where nobody says so. Larger letters shrink further: what fits at the usual size is never cut. */
export const LEAST_SHARE = 0.6;
