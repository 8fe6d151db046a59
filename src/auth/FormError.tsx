import { View } from "react-native";
import { Alert } from "@/ui/Alert";

/** The error above a form's fields, which screen readers announce when it appears. */
export function FormError({ children }: { children: string }) {
  if (!children) return null;
  return (
    <View aria-live="assertive">
      <Alert severity="error">{children}</Alert>
    </View>
  );
}
