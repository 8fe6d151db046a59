import { TextField, type TextFieldProps } from "../TextField";

export interface NumberFieldProps extends Pick<TextFieldProps, "placeholder" | "className" | "onBlur"> {
  label: string;
  value: string;
  /** Called with normalised text: the digits 0 to 9 and a decimal point. */
  onChange: (text: string) => void;
  /** Marks the field; the error message is shown elsewhere. */
  invalid?: boolean;
}

/** One body value of a form. */
export function NumberField({ onChange, invalid, ...field }: NumberFieldProps) {
  return (
    <TextField
      {...field}
      numeric
      size="small"
      error={Boolean(invalid)}
      onChangeText={onChange}
      inputClassName="text-center font-semibold"
    />
  );
}
