import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { StaffWorkspace } from "@/data/device/role-destinations";
import { readPaymentsLive, resolveVisibleScreen, withoutPaymentScreens } from "@/domain/payments-live";
import { usePlatformFlags } from "@/hooks/billing";
import { useI18n } from "@/i18n/provider";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { StaffSurface } from "@/ui/theme/StaffSurface";
import { COACH_NAV } from "../coach/nav";
import { COMPANY_NAV } from "../company/nav";
import { SUPERADMIN_NAV } from "../superadmin/nav";
import { AdminShell } from "./AdminShell";
import type { AdminNavItem } from "./nav-items";
import { useWorkspaceUser } from "./use-workspace-user";

const ADMIN_NAV_BY_ROLE: Readonly<Record<StaffWorkspace, readonly AdminNavItem[]>> = {
  coach: COACH_NAV,
  company: COMPANY_NAV,
  superadmin: SUPERADMIN_NAV,
};

interface EntryProps {
  role: StaffWorkspace;
  /** The id of the screen, from the URL. */
  screen?: string;
}

/** A workspace, open at one of its screens, for those who work there. */
export function AdminRoleEntry({ role, screen }: EntryProps) {
  const { t } = useI18n();
  const hasPayments = role !== "superadmin";
  // Both queries start at once, to run in parallel.
  const user = useWorkspaceUser(role);
  const flags = usePlatformFlags({ enabled: hasPayments, retry: false });

  if (!user) return <View className="flex-1 bg-m-bg" />;
  // When a screen refetches the flags after a failure, they are pending again: the skeleton would replace that screen.
  if (hasPayments && flags.isPending && flags.errorUpdatedAt === 0) return <WorkspaceSkeleton />;
  const all = ADMIN_NAV_BY_ROLE[role];
  const nav = hasPayments ? withoutPaymentScreens(all, readPaymentsLive(flags.data)) : all;
  const id = resolveVisibleScreen(nav, screen);
  const item = nav.find((row) => row.id === id);
  return (
    item && <AdminShell workspace={role} user={user} roleLabel={t(`adminx.${role}`)} nav={nav} item={item} />
  );
}

function WorkspaceSkeleton() {
  const { top } = useSafeAreaInsets();
  return (
    <StaffSurface className="bg-m-bg">
      <View className="px-16 pt-24" style={{ marginTop: top }}>
        <AdminScreenFallback />
      </View>
    </StaffSurface>
  );
}
