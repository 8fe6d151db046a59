import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "../ConfirmDialog";
import { useRetainedValue } from "../use-retained-value";
import type { LeaveGuard } from "./leave-guard";

interface DiscardQuestionProps {
  leaveGuard: LeaveGuard;
}

/** Asks before unsaved input is discarded. */
export function DiscardQuestion({ leaveGuard }: DiscardQuestionProps) {
  const asked = leaveGuard.useAsked();
  const { opening } = useRetainedValue(asked);
  // Mounted at the first question: nearly every sheet closes without one.
  return opening === 0 ? null : <Question open={asked !== null} leaveGuard={leaveGuard} />;
}

function Question({ open, leaveGuard }: DiscardQuestionProps & { open: boolean }) {
  const { t } = useI18n();
  return (
    <ConfirmDialog
      destructive
      open={open}
      title={t("mobile.unsaved.title")}
      body={t("mobile.unsaved.body")}
      confirmLabel={t("mobile.unsaved.discard")}
      cancelLabel={t("mobile.unsaved.stay")}
      onCancel={() => leaveGuard.answer(false)}
      onConfirm={() => leaveGuard.answer(true)}
    />
  );
}
