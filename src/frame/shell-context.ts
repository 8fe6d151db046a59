import { createContext, useContext } from "react";
import type { ClientTab } from "@/data/device/role-destinations";
import type { CurrentUser } from "@/domain/records";
import type { Routine } from "@/domain/training/records";
import type { CountId, PlainDialogKey, PlainSheetKey, ShellChanges, ShellState } from "./shell-state";
import { requestStartWorkout } from "./start-workout";

/** What `set` accepts: a field of the state, or the tab to open. */
interface Settable extends ShellState {
  sheet: PlainSheetKey | null;
  dialog: PlainDialogKey | null;
  tab: ClientTab;
}

/** The shell's actions. They don't change with its state. */
export interface ShellActions {
  set<Key extends keyof Settable>(key: Key, value: Settable[Key]): void;
  patch(changes: ShellChanges): void;
  step(id: CountId, delta: number): void;
  goTab(tab: ClientTab): void;
  /** Closes the sheet that was open in `drawn`, but no later one, and applies `changes` along with it. */
  leaveSheet(drawn: ShellState, changes?: ShellChanges): void;
  leaveDialog(drawn: ShellState): void;
  openLogCount(id: CountId): void;
  editWorkout(routine: Routine): void;
  toggleFabMenu(): void;
  closeFabMenu(): void;
  onLogout(): void;
}

/** The user, the current tab, and the user's permissions. */
export interface ShellFacts {
  activeTab: ClientTab;
  me: CurrentUser | null;
  hasCoach: boolean;
  noCoach: boolean;
  coachUnreadCount: number;
  canLogExtraFood: boolean;
  canUseAiFoodLog: boolean;
  shellTitleFor(tab: ClientTab): string;
}

export const ShellStateContext = createContext<ShellState | null>(null);
export const ShellActionsContext = createContext<ShellActions | null>(null);
export const ShellFactsContext = createContext<ShellFacts | null>(null);

function within<Value>(value: Value | null): Value {
  if (value === null) throw new Error("useShell must be used within ShellProvider");
  return value;
}

/** For tabs and cards: never re-renders them. */
export const useShellActions = (): ShellActions => within(useContext(ShellActionsContext));

/** For tabs and cards: re-renders them when the user, the tab or a permission changes. */
export const useShellFacts = (): ShellFacts => within(useContext(ShellFactsContext));

/** Everything. Re-renders the caller with each sheet, dialog and menu that opens. */
export function useShell() {
  const S = within(useContext(ShellStateContext));
  const actions = useShellActions();
  return {
    S,
    isFabMenuOpen: S.fabOpen,
    ...useShellFacts(),
    ...actions,
    closeSheet: () => actions.leaveSheet(S),
    closeDialog: () => actions.leaveDialog(S),
    // Ready for use: no screen needs it yet.
    startWorkout: requestStartWorkout,
  };
}
