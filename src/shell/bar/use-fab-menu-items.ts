import { openLogSheet } from "@/frame/log-sheet-routes";
import { resolveFoodLogSlot } from "@/frame/meal-slot-by-clock";
import { useShellActions, useShellFacts } from "@/frame/shell-context";
import { useI18n } from "@/i18n/provider";
import { LOG_MENU_ACTIONS, type LogMenuAction } from "@/logging/log-menu-actions";
import type { IconName } from "@/ui/icon-names";

export interface FabMenuItem {
  id: string;
  icon: IconName;
  label: string;
  /** The colour of the disc behind the icon. */
  toneClassName: string;
  /** The colour of the icon. */
  inkClassName: string;
  isLocked: boolean;
  onSelect: () => void;
}

/** The bubbles of the round button's menu, for this client. */
export function useFabMenuItems(): FabMenuItem[] {
  const { t } = useI18n();
  const { hasCoach, canLogExtraFood } = useShellFacts();
  const { patch, goTab, openLogCount } = useShellActions();
  const select: Readonly<Record<LogMenuAction["id"], () => void>> = {
    activity: () => openLogSheet({ k: "activity" }),
    food: () => openLogSheet({ k: "log.search", slot: resolveFoodLogSlot() }),
    water: () => openLogCount("water"),
    weight: () => patch({ dialog: "weight" }),
    messages: () => goTab("messages"),
  };
  return LOG_MENU_ACTIONS.filter(({ needsCoach }) => hasCoach || !needsCoach).map(
    ({ id, icon, labelKey, toneClassName, inkClassName, needsFood }) => ({
      id,
      icon,
      label: t(labelKey),
      toneClassName,
      inkClassName,
      isLocked: Boolean(needsFood) && !canLogExtraFood,
      onSelect: select[id],
    }),
  );
}
