import { View } from "react-native";
import { usePreload } from "@/frame/lazy";
import type { PushTopicRow } from "@/frame/notifications/NotificationsSheet";
import { isSigningOut } from "@/frame/use-sign-out";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import { useAdminAccount } from "../frame/admin-account";
import { setAdminRouteParams, useAdminRouteParams } from "../frame/route-params";
import { AccountRow } from "./AccountRow";
import { PreferencesSection } from "./PreferencesSection";
import { RowsSection } from "./RowsSection";
import { SettingsSubpage } from "./SettingsSubpage";
import type { AdminSettingsPage } from "./settings-page";

export interface AdminSettingsScreenProps {
  title: TextKey;
  /** Opened by the row that shows who is signed in. */
  accountPage?: AdminSettingsPage;
  rows: readonly AdminSettingsPage[];
  rowsTitle?: TextKey;
  /** What push notifications can be about. Without it there is no row for them. */
  notificationTopics?: readonly PushTopicRow[];
}

const NO_PAGE: readonly AdminSettingsPage[] = [];

/** The settings of a workspace: a list, or one of its pages. */
export function AdminSettingsScreen({
  title,
  accountPage,
  rows,
  rowsTitle,
  notificationTopics,
}: AdminSettingsScreenProps) {
  const { t } = useI18n();
  const { settingsPage } = useAdminRouteParams();
  const pages = [...(accountPage ? [accountPage] : NO_PAGE), ...rows];
  usePreload(pages.flatMap(({ page }) => page ?? []));

  const open = pages.find(({ id, page }) => page && id === settingsPage);
  if (open?.page) return <SettingsSubpage title={t(open.label)} page={open.page} />;
  return (
    <View className="gap-18">
      <Text
        accessibilityRole="header"
        numberOfLines={1}
        className="font-bold text-32"
        style={{ letterSpacing: -0.9 }}
      >
        {t(title)}
      </Text>
      <AccountRow
        onPress={
          accountPage?.onPress ??
          (accountPage?.page && (() => setAdminRouteParams({ settingsPage: accountPage.id })))
        }
      />
      <RowsSection title={rowsTitle} rows={rows} />
      <PreferencesSection notificationTopics={notificationTopics} />
      <SignOutButton />
    </View>
  );
}

function SignOutButton() {
  const { t } = useI18n();
  const { signOut } = useAdminAccount();
  const isLeaving = isSigningOut.useValue();
  if (!signOut) return null;
  return (
    <Button
      variant="outlined"
      color="inherit"
      startIcon={<Icon n="ph-sign-out" s={18} className="text-m-muted" />}
      loading={isLeaving}
      onPress={() => void signOut()}
      className="min-h-52 rounded-20 border border-m-divider bg-m-paper"
      labelClassName="text-15 text-m-text"
    >
      {t("common.signOut")}
    </Button>
  );
}
