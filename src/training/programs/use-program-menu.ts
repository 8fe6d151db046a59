import type { Program } from "@/domain/training/records";
import { useDataStorageMode } from "@/hooks/storage/storage-mode";
import { useShareProgram } from "@/hooks/training/programs";
import { useI18n } from "@/i18n/provider";
import type { MenuItem } from "@/ui/menu/menu-item";
import { toast } from "@/ui/notices/toast";

interface ProgramMenuOptions {
  programId: string;
  program: Program | null;
  /** Undefined if there is no other program. */
  onSwitch?: () => void;
  onCreate?: () => void;
  onDelete: () => void;
}

/** The menu of a whole program, with what the signed-in user may do. */
export function useProgramMenu({ programId, program, onSwitch, onCreate, onDelete }: ProgramMenuOptions) {
  const { t } = useI18n();
  const { isLocal } = useDataStorageMode();
  const { mutate: share } = useShareProgram({
    tellFailure: "app.library.error",
    onSuccess: (_, { visibility }) =>
      toast.success(t(visibility === "public" ? "app.library.share.shared" : "app.library.share.unshared")),
  });
  const canEdit = program?.canEdit === true;
  const isPublic = program?.visibility === "public";
  const entries: (MenuItem | false)[] = [
    onSwitch !== undefined && {
      value: "switch",
      icon: "ph-arrows-left-right",
      label: t("mobile.planEditor.switchPlan"),
      onPress: onSwitch,
    },
    onCreate !== undefined && {
      value: "create",
      icon: "ph-plus",
      label: t("app.library.quick.newWorkout"),
      onPress: onCreate,
    },
    canEdit &&
      !isLocal && {
        value: "share",
        icon: isPublic ? "ph-lock-simple" : "ph-globe-hemisphere-west",
        label: t(isPublic ? "app.library.share.onlyMe" : "app.library.share.everyone"),
        onPress: () => share({ id: programId, visibility: isPublic ? "private" : "public" }),
      },
    canEdit && {
      value: "delete",
      icon: "ph-trash",
      label: t("app.library.program.delete"),
      destructive: true,
      onPress: onDelete,
    },
  ];
  return entries.filter((entry) => entry !== false);
}
