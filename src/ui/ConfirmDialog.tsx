import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Button } from "./Button";
import { cn } from "./cn";
import { Dialog } from "./Dialog";
import { Icon } from "./Icon";
import type { IconName } from "./icon-names";
import { Text } from "./Text";
import { countdownLabel, useConfirmCountdown } from "./use-confirm-countdown";

export interface ConfirmDialogProps {
  open: boolean;
  title?: string;
  /** Says what will happen. Wins over `message`. */
  body?: string;
  message?: string;
  /** What is affected, such as the values to be deleted. */
  details?: string;
  icon?: IconName;
  confirmLabel?: string;
  cancelLabel?: string;
  destructive?: boolean;
  /** While busy nothing can be pressed and nothing closes the dialog. `loading` means the same. */
  busy?: boolean;
  loading?: boolean;
  busyLabel?: string;
  /** How long the confirm button is held back. */
  confirmDelaySeconds?: number;
  onConfirm?: () => void;
  onCancel?: () => void;
  /** Handles the back key and a tap outside, if these don't mean the cancel button. */
  onDismiss?: () => void;
  /** For a dialog that opens by itself: the result of `usePointerEventsOnceSeen`. It holds for all ways of closing. */
  touches?: "auto" | "none";
}

/** Longer labels would be cut off side by side, so their buttons stand one below the other. */
const LONGEST_IN_A_ROW = 13;

/** A confirmation dialog. It stays open until its owner closes it. */
export function ConfirmDialog({
  open,
  title,
  body,
  message,
  details,
  icon,
  confirmLabel,
  cancelLabel,
  destructive = false,
  busy = false,
  loading = false,
  busyLabel,
  confirmDelaySeconds = 0,
  onConfirm,
  onCancel,
  onDismiss = onCancel,
  touches = "auto",
}: ConfirmDialogProps) {
  const { t } = useI18n();
  const { remainingSeconds, isWaiting } = useConfirmCountdown(open, confirmDelaySeconds);
  const isBusy = busy || loading;
  const text = body || message;
  // In browsers the dialog fades out, and a second tap meanwhile would answer again.
  const whileOpen = (answer?: () => void) => () => {
    if (open) answer?.();
  };

  const cancelText = cancelLabel || t("common.no");
  const confirmText = confirmLabel || t("common.yes");
  const busyText = busyLabel || t("loading");
  const fitInARow = [cancelText, confirmText, busyText].every((label) => label.length <= LONGEST_IN_A_ROW);
  const share = fitInARow ? "flex-1 px-12" : "px-12";
  const actions = (
    <View pointerEvents={touches} className={cn("w-full gap-8", fitInARow && "flex-row")}>
      <Button
        variant="outlined"
        color="inherit"
        disabled={isBusy}
        onPress={whileOpen(onCancel)}
        className={cn(share, "bg-m-action")}
      >
        {cancelText}
      </Button>
      <Button
        variant="contained"
        color={destructive ? "error" : "primary"}
        disabled={isBusy || isWaiting}
        onPress={whileOpen(onConfirm)}
        className={share}
      >
        {isBusy ? busyText : countdownLabel(confirmText, remainingSeconds, t)}
      </Button>
    </View>
  );

  return (
    <Dialog
      open={open}
      name={title}
      onClose={isBusy || touches === "none" ? undefined : whileOpen(onDismiss)}
      actions={actions}
    >
      <View className="mb-8 flex-row items-center gap-10">
        {icon ? <Icon n={icon} s={22} className={destructive ? "text-m-error" : "text-brand-text"} /> : null}
        <Text accessibilityRole="header" className="flex-1 font-extrabold text-20">
          {title}
        </Text>
      </View>
      {text ? (
        <Text tone="secondary" className="text-16">
          {text}
        </Text>
      ) : null}
      {details ? <Text className="mt-8 font-semibold text-15">{details}</Text> : null}
    </Dialog>
  );
}
