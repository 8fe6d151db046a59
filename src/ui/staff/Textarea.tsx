import { useLabelId } from "../field-label";
import { TextField, type TextFieldProps } from "../TextField";
import { type ChangeHandlers, reportChange } from "./Input";

export interface TextareaProps extends Omit<TextFieldProps, keyof ChangeHandlers>, ChangeHandlers {
  rows?: number;
}

export function Textarea({ rows = 4, onChangeText, onChange, ...rest }: TextareaProps) {
  return (
    <TextField
      accessibilityLabelledBy={useLabelId()}
      multiline
      minRows={rows}
      {...rest}
      onChangeText={reportChange({ onChangeText, onChange })}
    />
  );
}
