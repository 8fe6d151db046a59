import { useI18n } from "@/i18n/provider";
import type { MenuItem } from "@/ui/menu/menu-item";

interface DayMenuOptions {
  dayIndex: number;
  dayCount: number;
  isBusy: boolean;
  canDelete: boolean;
  onRename: () => void;
  onMove?: ((step: -1 | 1) => void) | null;
  onDuplicate: () => void;
  onDelete: () => void;
}

/** The menu of a whole day of a program. */
export function useDayMenu({
  dayIndex,
  dayCount,
  isBusy,
  canDelete,
  onRename,
  onMove,
  onDuplicate,
  onDelete,
}: DayMenuOptions): MenuItem[] {
  const { t } = useI18n();
  const moves: MenuItem[] =
    onMove && dayCount > 1
      ? [
          {
            value: "moveEarlier",
            icon: "ph-arrow-up",
            label: t("mobile.dayEditor.moveDayEarlier"),
            disabled: isBusy || dayIndex <= 0,
            onPress: () => onMove(-1),
          },
          {
            value: "moveLater",
            icon: "ph-arrow-down",
            label: t("mobile.dayEditor.moveDayLater"),
            disabled: isBusy || dayIndex >= dayCount - 1,
            onPress: () => onMove(1),
          },
        ]
      : [];
  const deletion: MenuItem[] = canDelete
    ? [
        {
          value: "delete",
          icon: "ph-trash",
          label: t("mobile.dayEditor.delete"),
          destructive: true,
          disabled: isBusy,
          onPress: onDelete,
        },
      ]
    : [];
  return [
    {
      value: "rename",
      icon: "ph-pencil-simple",
      label: t("mobile.dayEditor.rename"),
      disabled: isBusy,
      onPress: onRename,
    },
    ...moves,
    {
      value: "duplicate",
      icon: "ph-copy",
      label: t("mobile.dayEditor.duplicate"),
      disabled: isBusy,
      onPress: onDuplicate,
    },
    ...deletion,
  ];
}
