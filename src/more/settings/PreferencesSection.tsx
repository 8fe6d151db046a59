import { useUnreadNotificationCount } from "@/frame/notifications/use-unread-count";
import { useShellActions } from "@/frame/shell-context";
import { useDisplayUnits } from "@/hooks/display-units";
import { useI18n } from "@/i18n/provider";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { MoreRow } from "../MoreRow";
import { MoreSection } from "../MoreSection";

/** Units, language, appearance and notifications, each row with its current value. */
export function PreferencesSection() {
  const { t, locale } = useI18n();
  const { mode } = useAppTheme();
  const { set } = useShellActions();
  const units = useDisplayUnits();
  const unread = useUnreadNotificationCount();
  return (
    <MoreSection title={t("app.more.groups.preferences")}>
      <MoreRow
        icon="ph-ruler"
        title={t("app.more.unitsTitle")}
        value={t(units === "imperial" ? "app.more.groups.unitsImperial" : "app.more.groups.unitsMetric")}
        onPress={() => set("sheet", "units")}
      />
      <MoreRow
        icon="ph-translate"
        title={t("app.more.languageTitle")}
        value={t(`app.more.language.${locale}`)}
        onPress={() => set("sheet", "language")}
      />
      <MoreRow
        icon="ph-moon"
        title={t("app.more.appearanceTitle")}
        value={t(`app.more.appearance.${mode}`)}
        onPress={() => set("sheet", "appearance")}
      />
      <MoreRow
        icon="ph-bell"
        title={t("app.more.notifications")}
        value={unread > 0 ? String(unread) : undefined}
        onPress={() => set("sheet", "notifications")}
        divider={false}
      />
    </MoreSection>
  );
}
