import type { TextProps } from "react-native";

/** Props that make a text report its lines. */
export const reportingLines = (
  onLines: (lines: string[]) => void,
): Pick<TextProps, "onTextLayout" | "onLayout"> => ({
  onTextLayout: ({ nativeEvent }) => onLines(nativeEvent.lines.map(({ text }) => text)),
});
