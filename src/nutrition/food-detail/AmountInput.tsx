import { normalizeDecimalInput } from "@/i18n/digits";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { FieldInput } from "@/ui/FieldInput";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { textSelectionColor } from "@/ui/theme/color-math";
import { useAppTheme } from "@/ui/theme/ThemeProvider";

interface AmountInputProps {
  value: string;
  onChange: (text: string) => void;
  /** The text isn't a valid number. */
  hasError: boolean;
  /** The accessibility label, if the number isn't the amount of a food. */
  label?: string;
  editable?: boolean;
}

/** A large input for a number. */
export function AmountInput({ value, onChange, hasError, label, editable }: AmountInputProps) {
  const { t } = useI18n();
  const { palette } = useAppTheme();
  return (
    <FieldInput
      value={value}
      onChangeText={(text) => onChange(normalizeDecimalInput(text))}
      keyboardType="decimal-pad"
      selectTextOnFocus
      editable={editable}
      accessibilityLabel={label ?? t("app.foodDetail.amount")}
      aria-invalid={hasError}
      cursorColor={palette.primary}
      selectionColor={textSelectionColor(palette.primary)}
      className={cn(
        "min-w-0 max-w-160 flex-1 rounded-12 border-2 border-transparent py-4 text-center font-bold text-36",
        hasError ? "border-danger text-danger" : "text-ink",
      )}
      style={[TABULAR_NUMS, { outlineWidth: 0, writingDirection: "ltr" }]}
    />
  );
}
