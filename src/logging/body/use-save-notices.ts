import { isSavedOffline } from "@/hooks/core/outbox-row";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";

export type BodyDialog = "weight" | "sleep" | "bodyFat" | "mindful" | "cycle";

/** What a dialog says of its write: saved, saved until there is a connection, or refused. */
export function useSaveNotices(dialog: BodyDialog) {
  const { t } = useI18n();
  return {
    onSuccess: (answer: unknown) =>
      void toast.success(t(isSavedOffline(answer) ? "offline.queuedToast" : `app.dialog.${dialog}.saved`)),
    onError: () => void toast.error(t(`app.dialog.${dialog}.saveError`)),
  };
}
