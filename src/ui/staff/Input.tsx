import { useLabelId } from "../field-label";
import { TextField, type TextFieldProps } from "../TextField";

export interface ChangeHandlers {
  onChangeText?: (text: string) => void;
  /** Called after `onChangeText`. */
  onChange?: (event: { target: { value: string } }) => void;
}

export interface InputProps extends Omit<TextFieldProps, keyof ChangeHandlers>, ChangeHandlers {
  type?: "text" | "number" | "email" | "tel" | "password" | (string & {});
}

const TYPES: Readonly<Record<string, TextFieldProps>> = {
  email: { keyboardType: "email-address", autoCapitalize: "none" },
  tel: { keyboardType: "phone-pad" },
  password: { secureTextEntry: true, autoCapitalize: "none" },
};

/** Calls both handlers with an edit. */
export const reportChange =
  ({ onChangeText, onChange }: ChangeHandlers) =>
  (text: string): void => {
    onChangeText?.(text);
    onChange?.({ target: { value: text } });
  };

export function Input({ type = "text", inputMode, onChangeText, onChange, ...rest }: InputProps) {
  const labelId = useLabelId();
  const numeric = type === "number" || inputMode === "decimal" || inputMode === "numeric";
  return (
    <TextField
      accessibilityLabelledBy={labelId}
      inputMode={numeric ? undefined : inputMode}
      numeric={numeric}
      decimal={inputMode !== "numeric"}
      {...TYPES[type]}
      {...rest}
      onChangeText={reportChange({ onChangeText, onChange })}
    />
  );
}
