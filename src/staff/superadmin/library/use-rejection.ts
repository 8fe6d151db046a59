import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";

const UNDO_MS = 7000;

/** Rejects at once what waits for review, and offers to put it back: the button stands right beside the approval. */
export function useRejection(setStatus: (change: { id: string; status: string }) => Promise<unknown>) {
  const { t } = useI18n();
  // Whoever sets the status tells its failures.
  const told = () => undefined;
  return (id: string) => {
    const putBack = () => void setStatus({ id, status: "pending" }).catch(told);
    const offerUndo = () =>
      void toast.success(t("adminx.rejected"), {
        duration: UNDO_MS,
        action: { label: t("app.day.undo"), onClick: putBack },
      });
    void setStatus({ id, status: "rejected" }).then(offerUndo, told);
  };
}
