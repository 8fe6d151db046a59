import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "../ConfirmDialog";
import { useOpened } from "../use-opened";
import type { WaysOut } from "./ways-out";

interface DiscardQuestionProps {
  waysOut: WaysOut;
}

/** Asks whoever leaves whether what they typed may be lost. */
export function DiscardQuestion({ waysOut }: DiscardQuestionProps) {
  const asked = waysOut.useAsked();
  const { opening } = useOpened(asked);
  // Nearly every sheet is left without a question.
  return opening === 0 ? null : <Question open={asked !== null} waysOut={waysOut} />;
}

function Question({ open, waysOut }: DiscardQuestionProps & { open: boolean }) {
  const { t } = useI18n();
  return (
    <ConfirmDialog
      destructive
      open={open}
      title={t("mobile.unsaved.title")}
      body={t("mobile.unsaved.body")}
      confirmLabel={t("mobile.unsaved.discard")}
      cancelLabel={t("mobile.unsaved.stay")}
      onCancel={() => waysOut.answer(false)}
      onConfirm={() => waysOut.answer(true)}
    />
  );
}
