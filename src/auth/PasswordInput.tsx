import { TextField, type TextFieldProps } from "@/ui/TextField";

type Passed =
  | "label"
  | "value"
  | "onChangeText"
  | "placeholder"
  | "textContentType"
  | "autoComplete"
  | "onSubmitEditing"
  | "returnKeyType"
  | "submitBehavior"
  | "ref"
  | "testID";

export function PasswordInput({
  textContentType = "password",
  autoComplete = "password",
  ...field
}: Pick<TextFieldProps, Passed>) {
  return (
    <TextField
      {...field}
      secureTextEntry
      revealable
      isLeftToRight
      autoCapitalize="none"
      autoCorrect={false}
      textContentType={textContentType}
      autoComplete={autoComplete}
    />
  );
}
