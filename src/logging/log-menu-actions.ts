import type { LogSheetRoute } from "@/frame/log-sheet-routes";
import type { TextKey } from "@/i18n/translate";
import type { IconName } from "@/ui/icon-names";

export interface LogMenuAction {
  id: "activity" | "food" | "water" | "weight" | "messages";
  icon: IconName;
  labelKey: TextKey;
  /** None for messages, which lead to the chat. */
  route?: LogSheetRoute;
  toneClassName: string;
  inkClassName: string;
  /** Locked unless the coach allows extra food. */
  needsFood?: boolean;
  needsCoach?: boolean;
  /** A row of its own. */
  wide?: boolean;
}

/** What can be logged quickly: the quick-log menu and the round button's menu show the same. */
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
    route: { k: "water" },
    toneClassName: "bg-metric-blue-main",
    inkClassName: "text-metric-blue-ink",
  },
  {
    id: "weight",
    icon: "ph-scales",
    labelKey: "app.shell.fab.weight",
    route: { k: "weight" },
    toneClassName: "bg-metric-lilac-main",
    inkClassName: "text-metric-lilac-ink",
  },
  {
    id: "messages",
    icon: "ph-chat-circle-dots",
    labelKey: "app.shell.fab.messages",
    toneClassName: "bg-metric-green-main",
    inkClassName: "text-metric-green-ink",
    needsCoach: true,
    wide: true,
  },
];
