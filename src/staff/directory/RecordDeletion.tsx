import { useI18n } from "@/i18n/provider";
import { DeleteConfirmModal, type DeleteConfirmModalProps } from "@/ui/staff/DeleteConfirmModal";

interface RecordDeletionProps extends Pick<DeleteConfirmModalProps, "open" | "onClose" | "effects"> {
  title?: string;
  /** Names the record. */
  message: string;
  /** Has to show its own failures. */
  deletion: {
    mutate: (id: string, options: { onSuccess: () => void }) => void;
    isPending: boolean;
  };
  id: string | undefined;
}

/** Asks before a record is deleted, and can't be closed during the deletion. */
export function RecordDeletion({ title, deletion, id, onClose, ...question }: RecordDeletionProps) {
  const { t } = useI18n();
  const { mutate, isPending } = deletion;
  return (
    <DeleteConfirmModal
      {...question}
      onClose={onClose}
      locked={isPending}
      pending={isPending}
      title={title ?? t("delete")}
      onConfirm={() => id && mutate(id, { onSuccess: onClose })}
    />
  );
}
