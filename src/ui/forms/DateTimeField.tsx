import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { openDateDialog } from "@/platform/date-dialog";
import { cn, defaultRadius } from "../cn";
import { useLabelName } from "../field-label";
import { Pressable } from "../Pressable";
import { Text } from "../Text";
import { type MomentMode, momentText, readFieldValue, writeFieldValue } from "./moment-text";

export interface DateTimeFieldProps {
  mode?: MomentMode;
  /** A day as YYYY-MM-DD or a time as HH:MM, in local time; empty for none. */
  value?: string | null;
  onChange?: (value: string) => void;
  accessibilityLabel?: string;
  placeholder?: string;
  minimumDate?: Date;
  maximumDate?: Date;
  disabled?: boolean;
  className?: string;
  textClassName?: string;
}

const BEYOND = { top: 7, bottom: 7 };

/** Shows a day or a time of day; a press opens the system's dialog for it. */
export function DateTimeField({
  mode = "date",
  value,
  onChange,
  accessibilityLabel: ownLabel,
  placeholder,
  minimumDate,
  maximumDate,
  disabled,
  className,
  textClassName,
}: DateTimeFieldProps) {
  const { locale } = useI18n();
  const fieldLabel = useLabelName();
  const moment = () => readFieldValue(value ?? "", mode, new Date(now()));
  const shown = value ? momentText(moment(), mode, locale) : placeholder;

  const choose = () =>
    openDateDialog({
      mode,
      value: moment(),
      minimumDate,
      maximumDate,
      onChoose: (chosen) => onChange?.(writeFieldValue(chosen, mode)),
    });

  return (
    <Pressable
      pressScale="none"
      hitSlop={BEYOND}
      accessibilityLabel={ownLabel ?? fieldLabel}
      accessibilityValue={{ text: shown }}
      disabled={disabled}
      onPress={choose}
      className={cn(defaultRadius("rounded-full", className), "bg-m-action px-12 py-6", className)}
    >
      <Text
        tone={value ? "primary" : "disabled"}
        className={cn("font-semibold text-13", textClassName)}
        style={{ fontVariant: ["tabular-nums"] }}
      >
        {shown}
      </Text>
    </Pressable>
  );
}
