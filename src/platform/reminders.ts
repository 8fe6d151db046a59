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
  const trigger = { type: Notifications.SchedulableTriggerInputTypes.DAILY, hour, minute } as const;
  await Notifications.scheduleNotificationAsync({ identifier, content: { title, body, data }, trigger });
}

export interface SoonNotification {
  title: string;
  body: string;
  data: Record<string, string>;
  /** Which actions it offers. */
  category?: string;
  seconds: number;
}

export async function notifySoon({ title, body, data, category, seconds }: SoonNotification): Promise<void> {
  const trigger = { type: Notifications.SchedulableTriggerInputTypes.TIME_INTERVAL, seconds } as const;
  await Notifications.scheduleNotificationAsync({
    content: { title, body, data, categoryIdentifier: category },
    trigger,
  });
}

/** Takes back every scheduled reminder whose identifier begins so. */
export async function cancelReminders(prefix: string): Promise<void> {
  const scheduled = await Notifications.getAllScheduledNotificationsAsync();
  const ours = scheduled.filter(({ identifier }) => identifier.startsWith(prefix));
  await Promise.all(ours.map(({ identifier }) => Notifications.cancelScheduledNotificationAsync(identifier)));
}

/** Removes what the notification shade still shows of the app. */
export const clearShownNotifications = (): Promise<void> => Notifications.dismissAllNotificationsAsync();
