import { offlineTextOr } from "@/data/device/failure-text";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { isSavedOffline } from "@/sync/queued-write-result";
import { toast } from "@/ui/notices/toast";

export type BodyDialog = "weight" | "sleep" | "bodyFat" | "mindful" | "cycle";

const NAMES: Readonly<Record<BodyDialog, TextKey>> = {
  weight: "app.dayMetrics.weight",
  sleep: "app.dayMetrics.sleep",
  bodyFat: "app.dayMetrics.bodyFat",
  mindful: "app.dayMetrics.mindfulMinutes",
  cycle: "app.dayMetrics.cycle",
};

/** The notices for a dialog's write: saved, queued offline, or failed. */
export function useSaveNotices(dialog: BodyDialog) {
  const { t } = useI18n();
  return {
    onSuccess: (answer: unknown) =>
      void (isSavedOffline(answer)
        ? toast.success(t("offline.queuedToast"), { description: t(NAMES[dialog]) })
        : toast.success(t(`app.dialog.${dialog}.saved`))),
    onError: (error: Error) => void toast.error(offlineTextOr(error, t(`app.dialog.${dialog}.saveError`))),
  };
}
