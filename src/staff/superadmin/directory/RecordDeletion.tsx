import { useI18n } from "@/i18n/provider";
import { DeleteConfirmModal } from "@/ui/staff/DeleteConfirmModal";

interface RecordDeletionProps {
  open: boolean;
  onClose: () => void;
  /** Names the record. */
  message: string;
  /** Tells its failures by itself. */
  deletion: {
    mutate: (id: string, options: { onSuccess: () => void }) => void;
    isPending: boolean;
  };
  id: string | undefined;
}

/** Asks before a record is deleted. It can't be left while that happens. */
export function RecordDeletion({ open, onClose, message, deletion, id }: RecordDeletionProps) {
  const { t } = useI18n();
  const { mutate, isPending } = deletion;
  return (
    <DeleteConfirmModal
      open={open}
      onClose={onClose}
      locked={isPending}
      pending={isPending}
      title={t("delete")}
      message={message}
      onConfirm={() => id && mutate(id, { onSuccess: onClose })}
    />
  );
}
