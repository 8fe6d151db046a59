import { useDeleteMeasurementDay } from "@/hooks/day/measurement-days";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";

/** Deletes a day of check-ins, and reports the outcome. */
export function useDayDeletion() {
  const { t } = useI18n();
  return useDeleteMeasurementDay({
    onSuccess: () => toast.success(t("app.progress.measurementDeleted")),
    onError: () => toast.error(t("app.progress.measurementDeleteFailed")),
  });
}
