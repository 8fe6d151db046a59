import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import { View } from "react-native";
import type { InboxNotification } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { failureText } from "@/hooks/failure-text";
import { useCurrentUser } from "@/hooks/me";
import { useDeleteNotifications, useMarkNotifications, useNotifications } from "@/hooks/notifications";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { LoadFailed } from "@/ui/LoadFailed";
import { leaveAll } from "@/ui/leaving/ways-out";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { useOpening } from "@/ui/use-opening";
import { useTouchesOnceSeen } from "@/ui/use-touches-once-seen";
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
  /** Before a tap leads away. */
  onNavigate?: () => void;
}

/** What happened lately. A tap leads to where it happened. */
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
  const { isOpen: asksToClear, open: askToClear, close: closeQuestion } = useOpening();

  // Who opens it wants to know what is new, however lately the count was asked for.
  const inbox = useNotifications({ enabled, staleTime: 0 });
  const mark = useMarkNotifications();
  // Several may be on their way at once, and each tells of its own failure.
  const remove = useDeleteNotifications({
    onError: (error) => toast.error(failureText(error, t("notifications.inbox.deleteFailed"))),
  });
  const shown = asArray(inbox.data).slice(0, maxItems);
  const touches = useTouchesOnceSeen(shown.map(({ id }) => id).join());

  const open = (notification: InboxNotification) => {
    if (notification.id && isUnread(notification)) mark.mutate([notification.id]);
    onNavigate?.();
    if (isStaff) {
      const { screen, params } = staffNotificationTargetFor(notification);
      // Who asks an owner to be their coach is no client of the company yet, and a company has no calendar: only the
      // coach's own pages have them.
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
        {/* Where both don't fit beside the title, they stand below it. */}
        <View className="ms-auto max-w-full flex-row flex-wrap justify-end gap-4">
          <Button
            // It asks first, and lies where what led here was.
            isFinal={false}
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
