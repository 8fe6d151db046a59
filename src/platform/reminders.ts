import * as Notifications from "expo-notifications";

export interface Reminder {
  identifier: string;
  title: string;
  body: string;
  data: Record<string, string>;
  hour: number;
  minute: number;
}

export async function scheduleDailyReminder({
  identifier,
  title,
  body,
  data,
  hour,
  minute,
}: Reminder): Promise<void> {
  const type = Notifications.SchedulableTriggerInputTypes.DAILY;
  const trigger = { type, hour, minute, channelId: "default" } as const;
  await Notifications.scheduleNotificationAsync({ identifier, content: { title, body, data }, trigger });
}

export interface SoonNotification {
  title: string;
  body: string;
  data: Record<string, string>;
  /** The category, which determines its buttons. */
  category?: string;
  /** The app's notification channel. */
  channelId: "default" | "messages";
  seconds: number;
}

export async function notifySoon(notification: SoonNotification): Promise<void> {
  const { title, body, data, category, channelId, seconds } = notification;
  const type = Notifications.SchedulableTriggerInputTypes.TIME_INTERVAL;
  const trigger = { type, seconds, channelId } as const;
  await Notifications.scheduleNotificationAsync({
    content: { title, body, data, categoryIdentifier: category },
    trigger,
  });
}

/** Cancels all scheduled reminders whose identifier has this prefix. */
export async function cancelReminders(prefix: string): Promise<void> {
  const scheduled = await Notifications.getAllScheduledNotificationsAsync();
  const ours = scheduled.filter(({ identifier }) => identifier.startsWith(prefix));
  await Promise.all(ours.map(({ identifier }) => Notifications.cancelScheduledNotificationAsync(identifier)));
}

/** Removes what the notification shade still shows of the app. */
export const clearShownNotifications = (): Promise<void> => Notifications.dismissAllNotificationsAsync();
