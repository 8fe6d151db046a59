import { closeLogSheet } from "@/frame/log-sheet-routes";
import { type LogMenuAction, type MenuShell, openLogMenuAction } from "../log-menu-actions";
import { LogSheetMenu, type LogSheetMenuProps } from "./LogSheetMenu";

/** Where the menu leads outside of the sheet. */
export interface MenuWays {
  /** Opens what the entries name. */
  shell?: MenuShell;
  onTellCoach?: () => void;
  /** In place of what the entries for water and weight name. */
  onLogHydration?: () => void;
  onLogWeight?: () => void;
}

type MenuStepProps = MenuWays & Pick<LogSheetMenuProps, "only" | "canLogFood" | "hasCoach">;

/** Leaves the sheet for something that opens elsewhere. */
const leaveFor = (open: () => void) => () => {
  closeLogSheet();
  open();
};

export function MenuStep({ shell, onTellCoach, onLogHydration, onLogWeight, ...menu }: MenuStepProps) {
  const ownWays: Readonly<Record<string, (() => void) | undefined>> = {
    water: onLogHydration,
    weight: onLogWeight,
  };
  const pick = (action: LogMenuAction) => {
    const ownWay = ownWays[action.id];
    if (ownWay) leaveFor(ownWay)();
    else openLogMenuAction(action, shell);
  };
  return <LogSheetMenu {...menu} onPick={pick} onMessages={onTellCoach && leaveFor(onTellCoach)} />;
}
