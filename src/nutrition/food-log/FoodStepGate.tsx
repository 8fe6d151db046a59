import type { ReactNode } from "react";
import { useCanLogExtraFood } from "@/hooks/logging-permissions";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";

/** Shows a step that logs food, or that the coach allows no food beside the plan. */
export function FoodStepGate({ children }: { children: ReactNode }) {
  const { t } = useI18n();
  const { canLogExtraFood, isPending } = useCanLogExtraFood();
  if (canLogExtraFood) return children;
  return isPending ? null : (
    <Text variant="body-sm" tone="secondary">
      {t("app.searchSheet.permissionDenied")}
    </Text>
  );
}
