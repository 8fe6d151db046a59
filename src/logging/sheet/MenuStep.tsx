import { closeLogSheet } from "@/frame/log-sheet-routes";
import { type LogMenuAction, type MenuShell, openLogMenuAction } from "../log-menu-actions";
import { LogSheetMenu, type LogSheetMenuProps } from "./LogSheetMenu";

/** The menu's targets outside the sheet. */
export interface MenuTargets {
  /** Opens the targets that the entries name. */
  shell?: MenuShell;
  onTellCoach?: () => void;
  /** Replace the targets of the entries for water and weight. */
  onLogHydration?: () => void;
  onLogWeight?: () => void;
}

type MenuStepProps = MenuTargets & Pick<LogSheetMenuProps, "only" | "canLogFood" | "hasCoach">;

/** Closes the sheet, then opens something elsewhere. */
const leaveFor = (open: () => void) => () => {
  closeLogSheet();
  open();
};

export function MenuStep({ shell, onTellCoach, onLogHydration, onLogWeight, ...menu }: MenuStepProps) {
  const replacements: Readonly<Record<string, (() => void) | undefined>> = {
    water: onLogHydration,
    weight: onLogWeight,
  };
  const pick = (action: LogMenuAction) => {
    const replacement = replacements[action.id];
    if (replacement) leaveFor(replacement)();
    else openLogMenuAction(action, shell);
  };
  return <LogSheetMenu {...menu} onPick={pick} onMessages={onTellCoach && leaveFor(onTellCoach)} />;
}
