import { isClientTab } from "@/data/device/role-destinations";
import { openLogSheet } from "@/frame/log-sheet-routes";
import { resolveFoodLogSlot } from "@/frame/meal-slot-by-clock";
import { useShell } from "@/frame/shell-context";
import { AppTabBar } from "./bar/AppTabBar";

interface TabState {
  index: number;
  routes: readonly { name: string }[];
}

/** The bar below the tabs. The chat has none: its text field stands there. */
export function ShellTabBar({ state }: { state: TabState }) {
  const shell = useShell();
  const focused = state.routes[state.index]?.name ?? "";
  if (focused === "messages") return null;

  const activeTab = isClientTab(focused) ? focused : shell.activeTab;
  const pressCentre = () => {
    if (activeTab === "nutrition" && shell.canLogExtraFood)
      openLogSheet({ k: "log.search", slot: resolveFoodLogSlot() });
    else shell.toggleFabMenu();
  };
  return (
    <AppTabBar
      activeTab={activeTab}
      goTab={shell.goTab}
      isFabMenuOpen={shell.isFabMenuOpen}
      onFabPress={pressCentre}
      onFabClose={shell.closeFabMenu}
    />
  );
}
