import { displayName, endsCoaching, isCoached } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { useOpened } from "@/ui/use-opened";
import { useOpening } from "@/ui/use-opening";

interface Ending {
  status: string;
  goOn: () => void;
}

/** Asks before a client is given a status that ends their coaching. */
export function useStatusQuestion(client: CoachClient) {
  const { t } = useI18n();
  const { opened: ending, isOpen, open: ask, close } = useOpening<Ending>();
  const { shown } = useOpened(ending);
  return {
    /** Goes on at once, or after a yes. */
    beforeStatus: (status: string, goOn: () => void) =>
      endsCoaching(status) && isCoached(client) ? ask({ status, goOn }) : goOn(),
    dialog: (
      <ConfirmDialog
        open={isOpen}
        destructive
        title={t("coach.clientDetail.removeClient")}
        body={t(
          // Whoever waits can be taken on again; whoever has left comes back only by asking.
          shown?.status === "pending"
            ? "coach.clientDetail.pendingClientBody"
            : "coach.clientDetail.removeClientBody",
          { name: displayName(client) || t("chat.clientFallback") },
        )}
        confirmLabel={t("coach.clientDetail.removeClientConfirm")}
        cancelLabel={t("cancel")}
        onCancel={close}
        onConfirm={() => close() && ending?.goOn()}
      />
    ),
  };
}
