import { View } from "react-native";
import { Icon } from "./Icon";
import { Text } from "./Text";

/** The line below a field that says what is wrong with it. */
function FieldError({ children }: { children: string }) {
  return (
    <View className="mt-6 flex-row items-center gap-6">
      <Icon n="ph-warning-circle" s={14} className="text-danger" />
      <Text variant="caption" tone="error" className="flex-1">
        {children}
      </Text>
    </View>
  );
}

export interface FieldMessagesProps {
  error?: boolean | string;
  helperText?: string;
}

/** Error and help text below a field. If `error` is just `true`, the help text is shown as the error. */
export function FieldMessages({ error, helperText }: FieldMessagesProps) {
  const errorText = typeof error === "string" ? error : "";
  const helpIsError = Boolean(error) && !errorText;
  return (
    // Rendered even when empty: phones announce a change within a live region, but not a new region.
    <View collapsable={false} aria-live="polite">
      {errorText ? <FieldError>{errorText}</FieldError> : null}
      {helperText && helpIsError ? <FieldError>{helperText}</FieldError> : null}
      {helperText && !helpIsError ? (
        <Text variant="caption" tone="secondary" className="mt-6">
          {helperText}
        </Text>
      ) : null}
    </View>
  );
}
