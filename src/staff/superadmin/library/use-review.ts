import { useBusyIds } from "@/hooks/busy-ids";
import { lastUndo } from "@/hooks/last-undo";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";

const UNDO_MS = 7000;
const tellOfRejection = lastUndo();

/** Approves or rejects pending records. `setStatus` has to show its own failures. */
export function useReview(setStatus: (change: { id: string; status: string }) => Promise<unknown>) {
  const { t } = useI18n();
  const { isBusy, during } = useBusyIds();
  const ignoreFailure = () => undefined;
  const set = (id: string, status: string) => during(id, setStatus({ id, status }));
  return {
    isBusy,
    approve: (id: string) => void set(id, "approved").catch(ignoreFailure),
    /** Rejects at once, with an undo, as the button is right beside the one that approves. */
    reject: (id: string) => {
      const putBack = () => void set(id, "pending").catch(ignoreFailure);
      const offerUndo = (_: unknown, onClick: () => void) =>
        toast.success(t("adminx.rejected"), {
          duration: UNDO_MS,
          action: { label: t("app.day.undo"), onClick },
        });
      tellOfRejection(set(id, "rejected"), { takeBack: putBack, tell: offerUndo }).catch(ignoreFailure);
    },
  };
}
