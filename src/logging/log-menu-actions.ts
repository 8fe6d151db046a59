import type { ClientTab } from "@/data/device/role-destinations";
import { closeLogSheet, type FoodRoute, type LogSheetRoute, pushLogSheet } from "@/frame/log-sheet-routes";
import { resolveFoodLogSlot } from "@/frame/meal-slot-by-clock";
import type { ShellActions } from "@/frame/shell-context";
import type { CountId, PlainDialogKey } from "@/frame/shell-state";
import type { TextKey } from "@/i18n/translate";
import type { IconName } from "@/ui/icon-names";

interface Look {
  id: string;
  icon: IconName;
  labelKey: TextKey;
  toneClassName: string;
  inkClassName: string;
  needsCoach?: boolean;
  /** A row of its own. */
  wide?: boolean;
}

/** What an entry opens: a step of the quick-log sheet, a dialog, a counter or a tab. */
type Target =
  | { route: Exclude<LogSheetRoute, FoodRoute> }
  | { dialog: PlainDialogKey }
  | { count: CountId }
  | { tab: ClientTab };

/** Locked unless the coach allows extra food. */
type FoodTarget = { route: FoodRoute; needsFood: true };

export type LogMenuAction = Look & (FoodTarget | (Target & { needsFood?: false }));

/**
 * What can be logged quickly: the quick-log menu and the round button's menu show the same. A new entry is one row
 * here, and its text.
 */
export const LOG_MENU_ACTIONS: readonly LogMenuAction[] = [
  {
    id: "activity",
    icon: "ph-person-simple-run",
    labelKey: "app.shell.fab.activity",
    route: { k: "activity" },
    toneClassName: "bg-metric-mint-main",
    inkClassName: "text-metric-mint-ink",
  },
  {
    id: "food",
    icon: "ph-fork-knife",
    labelKey: "app.shell.fab.logFood",
    route: { k: "log.search" },
    toneClassName: "bg-metric-peach-main",
    inkClassName: "text-metric-peach-ink",
    needsFood: true,
  },
  {
    id: "water",
    icon: "ph-drop",
    labelKey: "app.shell.fab.water",
    count: "water",
    toneClassName: "bg-metric-blue-main",
    inkClassName: "text-metric-blue-ink",
  },
  {
    id: "weight",
    icon: "ph-scales",
    labelKey: "app.shell.fab.weight",
    dialog: "weight",
    toneClassName: "bg-metric-lilac-main",
    inkClassName: "text-metric-lilac-ink",
  },
  {
    id: "messages",
    icon: "ph-chat-circle-dots",
    labelKey: "app.shell.fab.messages",
    tab: "messages",
    toneClassName: "bg-metric-green-main",
    inkClassName: "text-metric-green-ink",
    needsCoach: true,
    wide: true,
  },
];

export type MenuShell = Pick<ShellActions, "patch" | "openLogCount" | "goTab">;

/** Opens an entry of either menu. A step is pushed onto the quick-log sheet; anything else closes the sheet first. */
export function openLogMenuAction(action: LogMenuAction, shell?: MenuShell): void {
  if ("route" in action) {
    pushLogSheet(action.needsFood ? { ...action.route, slot: resolveFoodLogSlot() } : action.route);
    return;
  }
  closeLogSheet();
  if ("dialog" in action) shell?.patch({ dialog: action.dialog });
  else if ("count" in action) shell?.openLogCount(action.count);
  else shell?.goTab(action.tab);
}
