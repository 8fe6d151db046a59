import { useBusyIds } from "@/hooks/busy-ids";
import { lastUndo } from "@/hooks/last-undo";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";

const UNDO_MS = 7000;
const tellOfRejection = lastUndo();

/** Decides on what waits for review. Whoever sets the status tells its failures. */
export function useReview(setStatus: (change: { id: string; status: string }) => Promise<unknown>) {
  const { t } = useI18n();
  const { isBusy, during } = useBusyIds();
  const told = () => undefined;
  const set = (id: string, status: string) => during(id, setStatus({ id, status }));
  return {
    isBusy,
    approve: (id: string) => void set(id, "approved").catch(told),
    /** At once, with an offer to put it back: the button stands right beside the approval. */
    reject: (id: string) => {
      const putBack = () => void set(id, "pending").catch(told);
      const offerUndo = (_: unknown, onClick: () => void) =>
        toast.success(t("adminx.rejected"), {
          duration: UNDO_MS,
          action: { label: t("app.day.undo"), onClick },
        });
      tellOfRejection(set(id, "rejected"), { takeBack: putBack, tell: offerUndo }).catch(told);
    },
  };
}
