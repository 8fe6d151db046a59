import type { PushTopicRow } from "@/frame/notifications/NotificationsSheet";
import { COACH_ACCOUNT_PAGE, COACH_SETTINGS_PAGES } from "../coach/settings-pages";
import { AdminSettingsScreen } from "./AdminSettingsScreen";

const TOPICS: readonly PushTopicRow[] = [
  {
    id: "coach_messages",
    labelKey: "coach.settings.notifyMessages",
    descriptionKey: "coach.settings.sectionHint.notifications",
  },
];

export const CoachSettings = () => (
  <AdminSettingsScreen
    title="settings.title"
    accountPage={COACH_ACCOUNT_PAGE}
    rowsTitle="mobile.coachSettings.workspace"
    rows={COACH_SETTINGS_PAGES}
    notificationTopics={TOPICS}
  />
);
