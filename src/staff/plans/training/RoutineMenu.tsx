import { useState } from "react";
import { useCloneRoutine, useDeleteRoutine } from "@/hooks/training/routines";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { Menu } from "@/ui/menu/Menu";
import { toast } from "@/ui/notices/toast";

const TELL = { tellFailure: "app.library.error" } as const;

interface RoutineMenuProps {
  open: boolean;
  onClose: () => void;
  routineId: string;
  programId?: string | null;
  name: string;
  onToggleAll: () => void;
  isStoring: boolean;
  /** Stores everything shown; resolves to false if something couldn't be stored. */
  onStore: () => Promise<boolean>;
  onDuplicated: () => void;
  /** Just before the deletion is sent. */
  onDelete: () => void;
}

/** The actions for a whole routine. */
export function RoutineMenu({
  open,
  onClose,
  routineId,
  programId,
  name,
  onToggleAll,
  isStoring,
  onStore,
  onDuplicated,
  onDelete,
}: RoutineMenuProps) {
  const { t } = useI18n();
  const [asksToDelete, setAsksToDelete] = useState(false);
  const clone = useCloneRoutine({
    ...TELL,
    onSuccess: () => void toast.success(t("app.library.routine.duplicated")),
  });
  const duplicate = async () => {
    // A tap on the menu doesn't blur the active field, so its text may not be stored yet.
    if (!(await onStore())) return;
    clone.mutate(
      { id: routineId, body: { name: t("app.library.routine.copyName", { name }) }, programId },
      { onSuccess: onDuplicated },
    );
  };
  const { mutate: remove } = useDeleteRoutine({
    ...TELL,
    onSuccess: () => void toast.success(t("app.library.routine.deleted")),
  });
  return (
    <>
      <Menu
        open={open}
        onClose={onClose}
        items={[
          {
            value: "expand",
            icon: "ph-caret-down",
            label: t("app.library.routine.menu.expand"),
            onPress: onToggleAll,
          },
          {
            value: "duplicate",
            icon: "ph-copy",
            label: t("app.library.routine.menu.duplicate"),
            disabled: isStoring || clone.isPending,
            onPress: duplicate,
          },
          {
            value: "delete",
            icon: "ph-trash",
            label: t("app.library.routine.menu.delete"),
            destructive: true,
            onPress: () => setAsksToDelete(true),
          },
        ]}
      />
      <ConfirmDialog
        open={asksToDelete}
        destructive
        title={t("app.library.routine.menu.delete")}
        body={t("coach.plans.deleteConfirm", { name: name || t("mobile.planEditor.untitled") })}
        confirmLabel={t("delete")}
        cancelLabel={t("cancel")}
        onCancel={() => setAsksToDelete(false)}
        onConfirm={() => {
          setAsksToDelete(false);
          onDelete();
          remove(routineId);
        }}
      />
    </>
  );
}
