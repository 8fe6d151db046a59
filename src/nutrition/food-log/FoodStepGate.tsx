import type { ReactNode } from "react";
import { useMyPermissions } from "@/hooks/account";
import { useCanLogExtraFood } from "@/hooks/logging-permissions";
import { useI18n } from "@/i18n/provider";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { Text } from "@/ui/Text";

/** Shows a step that logs food, or a note that the coach allows no food outside the plan. */
export function FoodStepGate({ children }: { children: ReactNode }) {
  const { t } = useI18n();
  const { canLogExtraFood, isRefused } = useCanLogExtraFood();
  const { isError, refetch } = useMyPermissions();
  if (canLogExtraFood) return children;
  if (isRefused)
    return (
      <Text variant="body-sm" tone="secondary">
        {t("app.searchSheet.permissionDenied")}
      </Text>
    );
  return isError ? (
    <LoadFailed text={t("coach.permissions.loadError")} onRetry={refetch} />
  ) : (
    <Skeleton height={180} />
  );
}
