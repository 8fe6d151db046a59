import { displayName, endsCoaching, isCoached } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";

interface Ending {
  status: string;
  goOn: () => void;
}

/** Asks before a client is given a status that ends their coaching. */
export function useStatusQuestion(client: CoachClient) {
  const { t } = useI18n();
  const { opened: ending, isOpen, open: ask, close } = useDisclosure<Ending>();
  const { shown } = useRetainedValue(ending);
  return {
    /** Calls `goOn` at once, or after a confirmation. */
    beforeStatus: (status: string, goOn: () => void) =>
      endsCoaching(status) && isCoached(client) ? ask({ status, goOn }) : goOn(),
    dialog: (
      <ConfirmDialog
        open={isOpen}
        destructive
        title={t("coach.clientDetail.removeClient")}
        body={t(
          // A pending client can be accepted again. One who has left can only come back by a new request.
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
