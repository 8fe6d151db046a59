import { clamp, enteredNumber } from "@/domain/numbers";
import { useI18n } from "@/i18n/provider";
import { StepperInput } from "@/ui/StepperInput";
import { TextField } from "@/ui/TextField";

export const USUAL_MINUTES = 30;
const LEAST = 5;
const MOST = 600;

/** Parses a typed duration. An empty text, 0 and letters mean the usual time. */
export const minutesOf = (text: string): number =>
  clamp(Math.round(enteredNumber(text) || USUAL_MINUTES), LEAST, MOST);

export interface DurationInputProps {
  minutes: number;
  /** The field's text while typing, else null. */
  typed: string | null;
  disabled: boolean;
  onType: (text: string) => void;
  /** Called with the final minutes, which ends typing. */
  onChange: (minutes: number) => void;
}

/** A stepper for minutes; a tap on the figure allows typing. */
export function DurationInput({ minutes, typed, disabled, onType, onChange }: DurationInputProps) {
  const { t } = useI18n();
  if (typed !== null)
    return (
      <TextField
        numeric
        decimal={false}
        autoFocus
        value={typed}
        onChangeText={onType}
        onBlur={() => onChange(minutesOf(typed))}
        disabled={disabled}
        accessibilityLabel={t("app.logSheet.activity.duration")}
        suffix={t("app.logSheet.activity.minUnit")}
        inputClassName="text-center font-semibold text-22"
      />
    );
  return (
    <StepperInput
      value={minutes}
      onChange={onChange}
      step={5}
      fastStep={10}
      fastestStep={15}
      min={LEAST}
      max={MOST}
      decimals={0}
      disabled={disabled}
      unitLabel={t("app.logSheet.activity.minUnit")}
      decreaseLabel={t("app.logSheet.activity.decrease")}
      increaseLabel={t("app.logSheet.activity.increase")}
      onValueTap={() => onType(String(minutes))}
    />
  );
}
