import { router, useIsFocused } from "expo-router";
import { useContext, useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { StaffWorkspace } from "@/data/device/role-destinations";
import { coachConversations } from "@/domain/messages/records";
import type { CurrentUser } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { usePreload } from "@/frame/lazy";
import { openAdminScreenAfresh } from "@/frame/navigation";
import { useSignOut } from "@/frame/use-sign-out";
import { useConversations } from "@/hooks/messages/conversations";
import { useBackKey } from "@/ui/back-key";
import { DiscardQuestion } from "@/ui/leaving/DiscardQuestion";
import { createLeaveGuard, LeaveGuardContext, useLeave } from "@/ui/leaving/leave-guard";
import { StaffSurface } from "@/ui/theme/StaffSurface";
import { AdminFab } from "./AdminFab";
import { AdminHeaderProvider } from "./AdminHeaderProvider";
import { AdminAccountContext } from "./admin-account";
import { CompanyThemeApplier } from "./CompanyThemeApplier";
import { useAdminSubpageState } from "./header-slots";
import { NavDrawer } from "./NavDrawer";
import type { AdminNavItem } from "./nav-items";
import { ScreenHost } from "./ScreenHost";
import { ShellTopBar } from "./ShellTopBar";
import { useEarlierScreens } from "./use-earlier-screens";

interface AdminShellProps {
  workspace: StaffWorkspace;
  user: CurrentUser;
  roleLabel: string;
  nav: readonly AdminNavItem[];
  item: AdminNavItem;
}

/** The frame around every screen of a workspace. */
export function AdminShell({ workspace, user, roleLabel, nav, item }: AdminShellProps) {
  const { signOut, dialog } = useSignOut();
  const { top } = useSafeAreaInsets();
  const [leaveGuard] = useState(createLeaveGuard);
  usePreload(nav.map(({ screen }) => screen));
  return (
    <AdminHeaderProvider>
      <AdminAccountContext value={{ user, roleLabel, signOut }}>
        <StaffSurface className="bg-m-bg">
          <LeaveGuardContext value={leaveGuard}>
            {workspace === "company" ? <CompanyThemeApplier /> : null}
            <View className="flex-1" style={{ paddingTop: top }}>
              <Navigation workspace={workspace} nav={nav} activeId={item.id} />
              <ScreenHost item={item} />
              <AdminFab />
            </View>
            <DiscardQuestion leaveGuard={leaveGuard} />
            {dialog}
          </LeaveGuardContext>
        </StaffSurface>
      </AdminAccountContext>
    </AdminHeaderProvider>
  );
}

/** Outside a subpage the back key leaves the workspace, so it asks first if there is unsaved input. */
function useBackFromScreen() {
  const leaveGuard = useContext(LeaveGuardContext);
  const isOnSubpage = useAdminSubpageState() !== null;
  useBackKey(useIsFocused() && !isOnSubpage, () => {
    if (!leaveGuard?.isGuarded() || !router.canGoBack()) return false;
    leaveGuard.leave(router.back);
    return true;
  });
}

type NavigationProps = Pick<AdminShellProps, "workspace" | "nav"> & { activeId: string };

/** The top bar, and the drawer that it opens. */
function Navigation({ workspace, nav, activeId }: NavigationProps) {
  const [isOpen, setIsOpen] = useState(false);
  // Only coaches write with clients here.
  const conversations = coachConversations(
    asArray(useConversations({ enabled: workspace === "coach" }).data),
  );
  const unread = conversations.reduce((sum, { unreadCount = 0 }) => sum + unreadCount, 0);

  const leave = useLeave();
  useBackFromScreen();
  useEarlierScreens(nav[0]?.id ?? activeId, activeId);
  const goTo = (id: string) => {
    setIsOpen(false);
    if (id !== activeId) leave(() => openAdminScreenAfresh(id));
  };
  const wayTo = (id: string) => (nav.some((item) => item.id === id) ? () => goTo(id) : undefined);
  return (
    <>
      <ShellTopBar
        onOpenMenu={() => setIsOpen(true)}
        onOpenProfile={wayTo("settings")}
        onOpenMessages={wayTo("messages")}
        messagesUnreadCount={unread}
      />
      <NavDrawer
        open={isOpen}
        onClose={() => setIsOpen(false)}
        nav={nav}
        activeId={activeId}
        navBadges={{ messages: unread }}
        onNavigate={goTo}
      />
    </>
  );
}
