import { useI18n } from "@/i18n/provider";
import { restartApp } from "@/platform/lifecycle/restart";
import { ConfirmDialog } from "./ConfirmDialog";

export interface RestartForLanguageDialogProps {
  open: boolean;
  onClose?: () => void;
}

/**
 * Offers a restart after a change between left-to-right and right-to-left languages: the layout direction changes only
 * at a start.
 */
export function RestartForLanguageDialog({ open, onClose }: RestartForLanguageDialogProps) {
  const { t } = useI18n();
  const restart = () => {
    onClose?.();
    restartApp();
  };
  return (
    <ConfirmDialog
      open={open}
      title={t("mobile.restartTitle")}
      message={t("mobile.restartMessage")}
      confirmLabel={t("mobile.restartNow")}
      cancelLabel={t("mobile.restartLater")}
      onConfirm={restart}
      onCancel={onClose}
    />
  );
}
