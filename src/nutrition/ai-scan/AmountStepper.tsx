import { View } from "react-native";
import { type AmountUnit, stepForUnit } from "@/domain/nutrition/food-amounts";
import { normalizeDecimalInput } from "@/i18n/digits";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { useFontScaledSize } from "@/ui/font-scaling";
import { IconButton } from "@/ui/IconButton";
import { PlainTextInput } from "@/ui/PlainTextInput";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";

interface AmountStepperProps {
  value: string;
  unit: AmountUnit;
  disabled: boolean;
  /** The text isn't a valid number. */
  hasError: boolean;
  onChange: (text: string) => void;
  onStep: (direction: 1 | -1) => void;
}

/** An amount that is typed or changed in steps. */
export function AmountStepper({ value, unit, disabled, hasError, onChange, onStep }: AmountStepperProps) {
  const { t } = useI18n();
  const width = useFontScaledSize(48, 56);
  const unitLabel = t(`coach.nutrition.units.${unit}`);
  const button = (sign: "-" | "+") => (
    <IconButton
      countsEachTap
      n={sign === "-" ? "ph-minus" : "ph-plus"}
      s={18}
      accessibilityLabel={`${sign} ${stepForUnit(unit)} ${unitLabel}`}
      disabled={disabled}
      onPress={() => onStep(sign === "-" ? -1 : 1)}
      iconClassName="text-ink"
    />
  );
  return (
    <View
      className={cn(
        "min-h-44 flex-row items-center rounded-full border-2 bg-surface-2",
        hasError ? "border-danger" : "border-transparent",
      )}
    >
      {button("-")}
      <PlainTextInput
        value={value}
        onChangeText={(text) => onChange(normalizeDecimalInput(text))}
        keyboardType="decimal-pad"
        selectTextOnFocus
        editable={!disabled}
        accessibilityLabel={t("app.searchSheet.scan.estimatedAmount")}
        aria-invalid={hasError}
        className={cn("self-stretch text-center font-semibold text-16", hasError && "text-danger")}
        style={[TABULAR_NUMS, { width, writingDirection: "ltr" }]}
      />
      <Text variant="body-sm" tone="secondary">
        {unitLabel}
      </Text>
      {button("+")}
    </View>
  );
}
