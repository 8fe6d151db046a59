import { type ReactNode, useState } from "react";
import type { ClientTab } from "@/data/device/role-destinations";
import { useCalls } from "@/ui/workbench/Case";
import {
  type ShellActions,
  ShellActionsContext,
  type ShellFacts,
  ShellFactsContext,
  ShellStateContext,
} from "../shell-context";
import { SHELL_START } from "../shell-state";

const FACTS: ShellFacts = {
  activeTab: "day",
  me: null,
  hasCoach: true,
  noCoach: false,
  coachUnreadCount: 0,
  canLogExtraFood: true,
  canUseAiFoodLog: true,
  shellTitleFor: (tab) => (tab === "day" ? "Hey, Mia" : tab),
};

/** A shell for workbench pages: it changes tabs and opens its menu, and lists every other call. */
export function BenchShell({ facts, children }: { facts?: Partial<ShellFacts>; children: ReactNode }) {
  const calls = useCalls();
  const [state, setState] = useState(SHELL_START);
  const [tab, setTab] = useState<ClientTab>(facts?.activeTab ?? "day");
  const setMenu = (fabOpen: boolean) => setState((now) => ({ ...now, fabOpen }));
  const actions: ShellActions = {
    set: calls("set"),
    patch: calls("patch"),
    step: calls("step"),
    goTab: (next) => {
      calls("goTab")(next);
      setTab(next);
    },
    leaveSheet: calls("leaveSheet"),
    leaveDialog: calls("leaveDialog"),
    openLogCount: calls("openLogCount"),
    editWorkout: calls("editWorkout"),
    toggleFabMenu: () => setMenu(!state.fabOpen),
    closeFabMenu: () => setMenu(false),
    onLogout: calls("onLogout"),
  };
  return (
    <ShellActionsContext value={actions}>
      <ShellFactsContext value={{ ...FACTS, ...facts, activeTab: tab }}>
        <ShellStateContext value={state}>{children}</ShellStateContext>
      </ShellFactsContext>
    </ShellActionsContext>
  );
}
