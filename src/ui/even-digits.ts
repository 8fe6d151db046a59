import type { TextStyle } from "react-native";

/** Every digit as wide as the others: a figure that changes doesn't shake. */
export const EVEN_DIGITS: TextStyle = { fontVariant: ["tabular-nums"] };
