import { View } from "react-native";
import { Alert } from "@/ui/Alert";

/** What went wrong, above the fields; screen readers say it as it comes. */
export function FormError({ children }: { children: string }) {
  if (!children) return null;
  return (
    <View aria-live="assertive">
      <Alert severity="error">{children}</Alert>
    </View>
  );
}
