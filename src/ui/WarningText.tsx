import { Text, type TextProps } from "./Text";
import { lettersIn } from "./theme/color-math";
import { useIsDark } from "./theme/ThemeProvider";
import { semanticColor } from "./theme/tokens";

const onPage = (isDark: boolean) => ({ color: lettersIn(semanticColor("warning", isDark), isDark) });
const LIGHT = onPage(false);
const DARK = onPage(true);

/** A word of caution. */
export const WarningText = (props: Omit<TextProps, "tone" | "style">) => (
  <Text {...props} tone="inherit" style={useIsDark() ? DARK : LIGHT} />
);
