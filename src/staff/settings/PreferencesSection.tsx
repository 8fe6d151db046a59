import { useState } from "react";
import { NotificationsSheet, type PushTopicRow } from "@/frame/notifications/NotificationsSheet";
import { useI18n } from "@/i18n/provider";
import { AppearanceSheet } from "@/more/choices/AppearanceSheet";
import { LanguageSheet } from "@/more/choices/LanguageSheet";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { RowsSection } from "./RowsSection";
import type { AdminSettingsPage } from "./settings-page";

/** Language, appearance and notifications. */
export function PreferencesSection({ notificationTopics }: { notificationTopics?: readonly PushTopicRow[] }) {
  const { t, locale } = useI18n();
  const { mode } = useAppTheme();
  const [sheet, setSheet] = useState<"language" | "appearance" | "notifications" | null>(null);
  const close = () => setSheet(null);

  const rows: AdminSettingsPage[] = [
    {
      id: "language",
      label: "app.more.languageTitle",
      icon: "ph-translate",
      value: t(`app.more.language.${locale}`),
      onPress: () => setSheet("language"),
    },
    {
      id: "appearance",
      label: "app.more.appearanceTitle",
      icon: "ph-moon",
      value: t(`app.more.appearance.${mode}`),
      onPress: () => setSheet("appearance"),
    },
  ];
  if (notificationTopics)
    rows.push({
      id: "notifications",
      label: "app.more.notifications",
      icon: "ph-bell",
      onPress: () => setSheet("notifications"),
    });
  return (
    <>
      <RowsSection title="app.more.groups.preferences" rows={rows} />
      <LanguageSheet open={sheet === "language"} onClose={close} />
      <AppearanceSheet open={sheet === "appearance"} onClose={close} />
      {notificationTopics ? (
        <NotificationsSheet
          open={sheet === "notifications"}
          onClose={close}
          topics={notificationTopics}
          showInbox={false}
        />
      ) : null}
    </>
  );
}
