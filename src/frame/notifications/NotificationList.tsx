import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import type { InboxNotification } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import { useDeleteNotifications, useMarkNotifications, useNotifications } from "@/hooks/notifications";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { LoadFailed } from "@/ui/LoadFailed";
import { leaveAll } from "@/ui/leaving/leave-guard";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { openAdminScreen, openRoute } from "../navigation";
import { NotificationRow } from "./NotificationRow";
import { performNotificationAction } from "./notification-actions";
import { notificationTargetFor, staffNotificationTargetFor } from "./notification-targets";
import { isUnread } from "./unread";

export interface NotificationListProps {
  title?: string;
  enabled?: boolean;
  /** Older ones are kept, but not shown. */
  maxItems?: number;
  isStaff?: boolean;
  /** Called before a tap leads away. */
  onNavigate?: () => void;
}

/** The latest notifications. A tap opens what they are about. */
export function NotificationList({
  title,
  enabled = true,
  maxItems = 20,
  isStaff = false,
  onNavigate,
}: NotificationListProps) {
  const { t } = useI18n();
  const router = useRouter();
  const queryClient = useQueryClient();
  const isOwner = useCurrentUser()?.isCompanyOwner === true;
  const { isOpen: asksToClear, open: askToClear, close: closeQuestion } = useDisclosure();

  // Always refetched when the list opens, however recently the count was fetched.
  const inbox = useNotifications({ enabled, staleTime: 0 });
  const mark = useMarkNotifications();
  // Not in `remove.mutate`: several deletions may be in flight, and each has to report its own failure.
  const remove = useDeleteNotifications({
    onError: (error) => toast.error(failureText(error, t("notifications.inbox.deleteFailed"))),
  });
  const shown = asArray(inbox.data).slice(0, maxItems);
  const touches = usePointerEventsOnceSeen(shown.map(({ id }) => id).join());

  const open = (notification: InboxNotification) => {
    if (notification.id && isUnread(notification)) mark.mutate([notification.id]);
    onNavigate?.();
    if (isStaff) {
      const { screen, params } = staffNotificationTargetFor(notification);
      // An owner handles these as a coach: a client who asks to be coached doesn't belong to the company yet, and a
      // company has no calendar.
      const isAnsweredAsCoach = isOwner && (screen === "leads" || screen === "appointments");
      leaveAll(() => (isAnsweredAsCoach ? openRoute(`/coach/${screen}`) : openAdminScreen(screen, params)));
    } else performNotificationAction(notificationTargetFor(notification), { router, queryClient, t });
  };
  const markAll = () =>
    mark.mutate("all", {
      onError: (error) => toast.error(failureText(error, t("notifications.inbox.markFailed"))),
    });
  const clear = () => remove.mutate("all", { onSuccess: closeQuestion });

  if (shown.length === 0)
    return (
      <View className="gap-8">
        {title ? <Text variant="h3">{title}</Text> : null}
        {inbox.isError ? (
          <LoadFailed
            text={t("notifications.inbox.loadFailed")}
            onRetry={() => inbox.refetch({ cancelRefetch: false })}
          />
        ) : (
          <Text variant="body-sm" tone="secondary">
            {t(inbox.isPending ? "loading" : "notifications.inbox.empty")}
          </Text>
        )}
      </View>
    );

  return (
    <View>
      <View className="flex-row flex-wrap items-center gap-x-4">
        {title ? <Text variant="h3">{title}</Text> : null}
        {/* If the buttons don't fit beside the title, they wrap below it. */}
        <View className="ms-auto max-w-full flex-row flex-wrap justify-end gap-4">
          <Button
            // Only opens a question. As an irreversible button, which red ones are by default, it would ignore taps for
            // a second after appearing under the finger.
            isIrreversible={false}
            variant="text"
            size="small"
            color="error"
            disabled={remove.isPending}
            onPress={() => askToClear(true)}
          >
            {t("notifications.inbox.clearAll")}
          </Button>
          {shown.some(isUnread) ? (
            <Button variant="text" size="small" disabled={mark.isPending} onPress={markAll}>
              {t("notifications.inbox.markAllRead")}
            </Button>
          ) : null}
        </View>
      </View>
      <View pointerEvents={touches}>
        {shown.map((notification, index) => (
          <NotificationRow
            key={notification.id ?? index}
            notification={notification}
            onOpen={() => open(notification)}
            onDelete={() => notification.id && remove.mutate([notification.id])}
          />
        ))}
      </View>
      <ConfirmDialog
        open={asksToClear}
        title={t("notifications.inbox.clearAllTitle")}
        body={t("notifications.inbox.clearAllBody")}
        cancelLabel={t("cancel")}
        confirmLabel={t("notifications.inbox.clearAll")}
        destructive
        busy={remove.isPending}
        onCancel={closeQuestion}
        onConfirm={clear}
      />
    </View>
  );
}
