import { useQueryClient } from "@tanstack/react-query";
import { usePathname, useRouter } from "expo-router";
import { useEffect, useRef } from "react";
import { authClient } from "@/data/server/auth-client";
import {
  initNativePushReceivedListener,
  initNativePushTapListener,
  type NotificationAction,
  notifiedAccount,
  registerMessageNotificationActions,
  setAppIconBadgeCount,
  syncPushSubscriptionIfGranted,
} from "@/data/server/push";
import { queryKeys } from "@/data/server/query-keys";
import type { CurrentUser } from "@/domain/records";
import { performNotificationAction } from "@/frame/notifications/notification-actions";
import { unreadIn } from "@/frame/notifications/unread";
import { useIsDeviceReadyFor } from "@/frame/SessionClaim";
import { useUpdateMe } from "@/hooks/account";
import { useNotifications } from "@/hooks/notifications";
import { useI18n } from "@/i18n/provider";
import { type TextKey, textKeyFrom } from "@/i18n/translate";
import { onAppEvent } from "@/platform/events";
import { blockRestart } from "@/platform/lifecycle/restart-block";
import { subscribeToVisibility } from "@/platform/lifecycle/visibility";
import { createValueStore } from "@/platform/value-store";
import { hasLocalReminderPermission, syncLocalReminders } from "./local-reminders";
import { useNewsRefresh } from "./news-refresh";

/** Renews the phone's push registration shortly after the start, without requesting permission. */
export function PushBootstrap() {
  useEffect(() => {
    let isMounted = true;
    const timer = setTimeout(async () => {
      const session = await authClient.getSession().catch(() => null);
      if (isMounted && session?.data?.user?.id) await syncPushSubscriptionIfGranted().catch(() => undefined);
    }, 1500);
    return () => {
      isMounted = false;
      clearTimeout(timer);
    };
  }, []);
  return null;
}

const LANGUAGE_PAUSE_MS = 60_000;

/** Sends the app's language to the server. The server's value never changes the app's. */
export function LanguageSync({ user, readAt }: { user: CurrentUser; readAt: number }) {
  const { locale } = useI18n();
  const sent = useRef<string | null>(null);
  const { mutate } = useUpdateMe();
  const { id, language } = user;

  // biome-ignore lint/correctness/useExhaustiveDependencies: a failed try is repeated when the user has been read again
  useEffect(() => {
    if (!id || language === locale || sent.current === locale) return;
    sent.current = locale;
    mutate(
      { language: locale },
      {
        // A cooldown: the failure also refetches the user, which would trigger the next try at once.
        onError: () => {
          setTimeout(() => {
            sent.current = null;
          }, LANGUAGE_PAUSE_MS);
        },
      },
    );
  }, [id, language, locale, mutate, readAt]);

  return null;
}

/** Updates the number on the app's icon, and invalidates what a push makes stale. */
export function AppIconBadgeSync({ userId }: { userId?: string }) {
  const client = useQueryClient();
  // Only once the user is known: a refusal by the server would lead away from any open page.
  const { data, dataUpdatedAt: readAt } = useNotifications({ enabled: Boolean(userId) });
  const unread = unreadIn(data);
  const shown = useRef({ unread: 0, readAt: 0 });
  useNewsRefresh(Boolean(userId));

  useEffect(() => {
    // With a 0 Android also clears all notifications, and there may be some that weren't fetched yet.
    const hasGoneDown = shown.current.unread > 0 && readAt > shown.current.readAt;
    if (unread === 0 && !hasGoneDown) return;
    shown.current = { unread, readAt };
    void setAppIconBadgeCount(unread);
  }, [unread, readAt]);

  useEffect(() => {
    const refresh = () => void client.invalidateQueries({ queryKey: queryKeys.notifications });
    const unsubscribes = [
      subscribeToVisibility((visibility) => {
        if (visibility === "visible") refresh();
      }),
      initNativePushReceivedListener(() => {
        refresh();
        void client.invalidateQueries({ queryKey: ["messages"] });
        void client.invalidateQueries({ queryKey: queryKeys.coachDashboardMessages });
      }),
    ];
    return () => {
      for (const unsubscribe of unsubscribes) unsubscribe();
    };
  }, [client]);

  return null;
}

interface Tap {
  action: NotificationAction;
  /** The account that was notified. */
  account: string | null;
  /** Allows the app to restart by itself again: until then a typed reply would be lost. */
  unblockRestart?: () => void;
}

const queuedTaps = createValueStore<readonly Tap[]>([]);

/** Queues every tap on a notification, also the one that has started the app, whoever is signed in. */
export function NotificationTaps() {
  useEffect(
    () =>
      initNativePushTapListener((action) => {
        const unblockRestart = action.inputValue ? blockRestart() : undefined;
        queuedTaps.set([...queuedTaps.get(), { action, account: notifiedAccount(), unblockRestart }]);
      }),
    [],
  );
  return null;
}

/** These pages lead home by themselves, which would close a target opened before. */
const ENTRY_PATHS = ["/", "/two-factor"];

/** Performs the taps that belong to the signed-in user. Those of other accounts stay queued. */
export function NativePushTapHandler({ userId }: { userId: string | undefined }) {
  const router = useRouter();
  const isAtEntry = ENTRY_PATHS.includes(usePathname());
  const isReady = useIsDeviceReadyFor(userId);
  const queryClient = useQueryClient();
  const { t } = useI18n();
  // A page may open for anyone, but a typed reply is sent only by its own account.
  const tap = queuedTaps
    .useValue()
    .find(({ action, account }) => account === userId || (account === null && !action.inputValue));

  useEffect(() => {
    registerMessageNotificationActions((key) => t(textKeyFrom(key) satisfies TextKey)).catch((error) =>
      console.error("[push] registering message actions failed:", error),
    );
  }, [t]);

  useEffect(() => {
    if (!tap || !isReady || isAtEntry) return;
    queuedTaps.set(queuedTaps.get().filter((other) => other !== tap));
    performNotificationAction(tap.action, { router, queryClient, t, userId });
    tap.unblockRestart?.();
  }, [tap, userId, isReady, isAtEntry, router, queryClient, t]);

  return null;
}

export function LocalReminderSync({ topics }: { topics: CurrentUser["notificationTopics"] }) {
  const { t } = useI18n();
  const wanted = topics ? JSON.stringify(topics) : null;

  useEffect(() => {
    if (!wanted) return;
    let isPermitted = false;
    const sync = async () => {
      try {
        isPermitted = await hasLocalReminderPermission();
        if (isPermitted) await syncLocalReminders({ topics: JSON.parse(wanted), t });
      } catch (error) {
        console.error("[reminders] scheduling local reminders failed:", (error as Error)?.message ?? error);
      }
    };
    void sync();
    // The permission may be granted later: with the first switch, or in the phone's settings.
    return onAppEvent("focus", () => {
      if (!isPermitted) void sync();
    });
  }, [wanted, t]);

  return null;
}
