import { View } from "react-native";
import { NOTIFICATION_TOPICS } from "@/domain/notification-topics";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import { openAppSettings } from "@/platform/app-settings";
import { Alert } from "@/ui/Alert";
import { Button } from "@/ui/Button";
import { MoreToggleRow } from "@/ui/MoreToggleRow";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { NotificationList } from "./NotificationList";
import { usePushTopics } from "./use-push-topics";

export interface PushTopicRow {
  id: string;
  labelKey: TextKey;
  descriptionKey: TextKey;
}

const { workout, meals, water, coachMessages } = NOTIFICATION_TOPICS;

const PUSH_TOPIC_ROWS: readonly PushTopicRow[] = [
  { ...workout, descriptionKey: "app.more.notif.workoutSub" },
  { ...meals, descriptionKey: "app.more.notif.mealsSub" },
  { ...water, descriptionKey: "app.more.notif.waterSub" },
  { ...coachMessages, descriptionKey: "app.more.notif.coachSub" },
];

export interface NotificationsSheetProps {
  open: boolean;
  onClose: () => void;
  hasCoach?: boolean;
  topics?: readonly PushTopicRow[];
  showInbox?: boolean;
}

/** The inbox, and the switches for what may be pushed. */
export function NotificationsSheet({
  open,
  onClose,
  hasCoach = false,
  topics,
  showInbox = true,
}: NotificationsSheetProps) {
  const { t } = useI18n();
  const push = usePushTopics(open);
  const rows = topics ?? PUSH_TOPIC_ROWS.filter(({ id }) => hasCoach || id !== coachMessages.id);
  return (
    <Sheet open={open} onClose={onClose} tall={showInbox}>
      <SheetHead title={t("app.more.notifications")} onClose={onClose} />
      <View className="gap-16 pb-24">
        {push.isBlocked ? (
          <Alert
            severity="warning"
            action={
              <Button variant="text" size="small" onPress={openAppSettings}>
                {t("app.more.notifications")}
              </Button>
            }
          >
            {t("app.more.notif.blockedHint")}
          </Alert>
        ) : null}
        {push.isSupported ? null : <Alert severity="info">{t("app.more.notif.errorUnsupported")}</Alert>}
        {showInbox ? (
          <NotificationList title={t("notifications.inbox.recent")} enabled={open} onNavigate={onClose} />
        ) : null}
        <View>
          {rows.map(({ id, labelKey, descriptionKey }) => (
            <MoreToggleRow
              key={id}
              label={t(labelKey)}
              description={t(descriptionKey)}
              pressed={push.isOn(id)}
              disabled={push.isLocked}
              onToggle={() => void push.toggle(id)}
            />
          ))}
        </View>
      </View>
    </Sheet>
  );
}
