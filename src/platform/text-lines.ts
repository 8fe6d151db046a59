import type { TextProps } from "react-native";

/** Props by which a text tells the lines it was broken into. */
export const reportingLines = (
  onLines: (lines: string[]) => void,
): Pick<TextProps, "onTextLayout" | "onLayout"> => ({
  onTextLayout: ({ nativeEvent }) => onLines(nativeEvent.lines.map(({ text }) => text)),
});
