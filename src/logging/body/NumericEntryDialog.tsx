import { useState } from "react";
import { View } from "react-native";
import { parseTyped, roundTo } from "@/domain/numbers";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import type { IconName } from "@/ui/icon-names";
import { lockedWhile } from "@/ui/locked-while";
import { toast } from "@/ui/notices/toast";
import { TextField } from "@/ui/TextField";
import { BodyDialogHead } from "./BodyDialogHead";
import { type DialColors, ValueDial } from "./ValueDial";

interface NumericEntryDialogProps {
  icon: IconName;
  /** Selects the dialog's texts. */
  dialog: "sleep" | "mindful";
  minimum: number;
  maximum: number;
  /** The keypad of the text field has a decimal sign. */
  isDecimal?: boolean;
  /** Shows a dial instead of the text field. */
  dial?: {
    initialValue: number;
    step: number;
    colors: DialColors;
    formatValue: (value: number) => string;
  };
  isPending: boolean;
  onSave: (value: number) => void;
  onClose: () => void;
}

/** Asks for one number of the day, on a dial or in a text field. */
export function NumericEntryDialog({
  icon,
  dialog,
  minimum,
  maximum,
  isDecimal = true,
  dial,
  isPending,
  onSave,
  onClose,
}: NumericEntryDialogProps) {
  const { t } = useI18n();
  const [typed, setText] = useState<string | null>(null);
  // A dial that wasn't turned yet follows a value that is loaded later.
  const text = typed ?? (dial ? String(dial.initialValue) : "");
  // Removes the rounding errors of a dial: 8.2 − 0.25 is 7.949999999999999.
  const value = dial ? roundTo(Number(text), 3) : parseTyped(text, 3);
  const isValid = value !== null && value >= minimum && value <= maximum;
  const label = t(`app.dialog.${dialog}.label`);
  const save = () => {
    if (isPending) return;
    if (isValid) onSave(value);
    else toast.error(t(`app.dialog.${dialog}.invalid`));
  };

  return (
    <View {...lockedWhile(isPending)} className="gap-20">
      <BodyDialogHead
        icon={icon}
        title={t(`app.dialog.${dialog}.title`)}
        onClose={onClose}
        disabled={isPending}
      />
      {dial ? (
        <ValueDial
          value={value ?? 0}
          maximum={maximum}
          step={dial.step}
          colors={dial.colors}
          valueLabel={dial.formatValue(value ?? 0)}
          caption={label}
          accessibilityLabel={label}
          onChange={(next) => setText(String(next))}
        />
      ) : (
        <TextField
          numeric
          decimal={isDecimal}
          label={label}
          value={text}
          onChangeText={setText}
          autoFocus
          returnKeyType="done"
          onSubmitEditing={save}
        />
      )}
      <Button
        variant="contained"
        size="large"
        fullWidth
        loading={isPending}
        disabled={!isValid}
        onPress={save}
      >
        {t("app.dialog.common.save")}
      </Button>
    </View>
  );
}
