import { useActiveLocale } from "@/i18n/provider";
import { cn } from "./cn";
import { FieldInput, type FieldInputProps } from "./FieldInput";
import { inputAlignment } from "./input-alignment";
import { textSelectionColor } from "./theme/color-math";
import { useAppTheme } from "./theme/ThemeProvider";
import { inputTextStyleFor } from "./theme/type-scale";

/** An input without label, border or padding, for inline editing. */
export function PlainTextInput({ className, style, ...rest }: FieldInputProps) {
  const language = useActiveLocale();
  const { palette } = useAppTheme();
  return (
    <FieldInput
      cursorColor={palette.primary}
      selectionColor={textSelectionColor(palette.primary)}
      placeholderTextColor={palette.faint}
      {...rest}
      className={cn("text-ink", className)}
      style={[
        { padding: 0, outlineWidth: 0, textAlign: inputAlignment(className) },
        style,
        inputTextStyleFor(language, className),
      ]}
    />
  );
}
