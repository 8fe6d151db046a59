import { displayName, isCoached } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { useOpening } from "@/ui/use-opening";

/** Asks before a client is given a status that ends their coaching: only they can ask for it again. */
export function useStatusQuestion(client: CoachClient) {
  const { t } = useI18n();
  const { opened: end, isOpen, open: ask, close } = useOpening<() => void>();
  return {
    /** Goes on at once, or after a yes. */
    beforeStatus: (status: string, goOn: () => void) =>
      status === "inactive" && isCoached(client) ? ask(goOn) : goOn(),
    dialog: (
      <ConfirmDialog
        open={isOpen}
        destructive
        title={t("coach.clientDetail.removeClient")}
        body={t("coach.clientDetail.removeClientBody", {
          name: displayName(client) || t("chat.clientFallback"),
        })}
        confirmLabel={t("coach.clientDetail.removeClientConfirm")}
        cancelLabel={t("cancel")}
        onCancel={close}
        onConfirm={() => close() && end?.()}
      />
    ),
  };
}
