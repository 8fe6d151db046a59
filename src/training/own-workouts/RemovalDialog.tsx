import { Button } from "@/ui/Button";
import { Dialog } from "@/ui/Dialog";
import { Text } from "@/ui/Text";

interface RemovalDialogProps {
  open: boolean;
  title: string;
  body: string;
  cancelLabel: string;
  confirmLabel: string;
  onClose: () => void;
  onConfirm: () => void;
}

/** Asks before something is taken out of a form. */
export function RemovalDialog({
  open,
  title,
  body,
  cancelLabel,
  confirmLabel,
  onClose,
  onConfirm,
}: RemovalDialogProps) {
  const actions = (
    <>
      <Button variant="outlined" color="inherit" onPress={onClose} className="flex-1 px-12">
        {cancelLabel}
      </Button>
      <Button
        variant="contained"
        color="error"
        startIcon="ph-trash"
        onPress={() => {
          onConfirm();
          onClose();
        }}
        className="flex-1 px-12"
      >
        {confirmLabel}
      </Button>
    </>
  );
  return (
    <Dialog open={open} onClose={onClose} title={title} actions={actions}>
      <Text tone="secondary">{body}</Text>
    </Dialog>
  );
}
