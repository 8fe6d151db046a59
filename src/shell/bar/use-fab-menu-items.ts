import { useShellActions, useShellFacts } from "@/frame/shell-context";
import { useI18n } from "@/i18n/provider";
import { LOG_MENU_ACTIONS, openLogMenuAction } from "@/logging/log-menu-actions";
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
  const shell = useShellActions();
  return LOG_MENU_ACTIONS.filter(({ needsCoach }) => hasCoach || !needsCoach).map((action) => ({
    id: action.id,
    icon: action.icon,
    label: t(action.labelKey),
    toneClassName: action.toneClassName,
    inkClassName: action.inkClassName,
    isLocked: Boolean(action.needsFood) && !canLogExtraFood,
    onSelect: () => openLogMenuAction(action, shell),
  }));
}
