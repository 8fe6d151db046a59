import type { TextStyle } from "react-native";

/** Tabular figures, so that a changing number doesn't jitter. */
export const TABULAR_NUMS: TextStyle = { fontVariant: ["tabular-nums"] };
