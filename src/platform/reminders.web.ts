import type { Reminder, SoonNotification } from "./reminders";

// A browser tab can't remind anybody once it is closed.
export const scheduleDailyReminder = async (_reminder: Reminder): Promise<void> => undefined;
export const notifySoon = async (_notification: SoonNotification): Promise<void> => undefined;
export const cancelReminders = async (_prefix: string): Promise<void> => undefined;
export const clearShownNotifications = async (): Promise<void> => undefined;
