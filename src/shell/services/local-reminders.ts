import { serially } from "@/data/serially";
import { MESSAGE_NOTIFICATION_CATEGORY, nameNotificationChannels } from "@/data/server/push";
import type { Translate } from "@/i18n/translate";
import { notificationPermission } from "@/platform/notifications";
import { cancelReminders, notifySoon, scheduleDailyReminder } from "@/platform/reminders";

type Row = { id: number; hour: number; minute?: number } & (
  | { topic: "water_nudges"; kind: "water" }
  | { topic: "meal_reminders"; kind: "meal"; meal: "breakfast" | "lunch" | "dinner" }
  | { topic: "workout_reminder"; kind: "training" }
);

export const LOCAL_REMINDER_SCHEDULE: readonly Row[] = [
  { id: 1101, topic: "water_nudges", kind: "water", hour: 10 },
  { id: 1102, topic: "water_nudges", kind: "water", hour: 13 },
  { id: 1103, topic: "water_nudges", kind: "water", hour: 16 },
  { id: 1104, topic: "water_nudges", kind: "water", hour: 19 },
  { id: 1201, topic: "meal_reminders", kind: "meal", meal: "breakfast", hour: 8 },
  { id: 1202, topic: "meal_reminders", kind: "meal", meal: "lunch", hour: 12, minute: 30 },
  { id: 1203, topic: "meal_reminders", kind: "meal", meal: "dinner", hour: 19 },
  { id: 1301, topic: "workout_reminder", kind: "training", hour: 17, minute: 30 },
];

const PREFIX = "korvane-reminder-";

export function reminderText(row: Row, t: Translate): { title: string; body: string } {
  if (row.kind === "meal") {
    const value = t(`reminders.mealTimings.${row.meal}`);
    return { title: t("reminders.meal.title", { value }), body: t("reminders.meal.body", { value }) };
  }
  return { title: t(`reminders.${row.kind}.title`), body: t(`reminders.${row.kind}.body`) };
}

export const hasLocalReminderPermission = async ({ ask = false } = {}): Promise<boolean> =>
  (await notificationPermission({ ask })) === "granted";

const dataOf = ({ kind, topic }: Row) => ({ url: kind === "training" ? "/train" : "/day", topic });

/** Schedules the selected reminders. A mutex makes the last selection win. */
export const syncLocalReminders = ({
  topics,
  t,
}: {
  topics: Record<string, unknown>;
  t: Translate;
}): Promise<{ scheduled: number }> =>
  serially("reminders", async () => {
    if (!(await hasLocalReminderPermission())) return { scheduled: 0 };
    await nameNotificationChannels(t);
    await cancelReminders(PREFIX);
    const rows = LOCAL_REMINDER_SCHEDULE.filter(({ topic }) => topics[topic] === true);
    for (const row of rows) {
      const { id, hour, minute = 0 } = row;
      await scheduleDailyReminder({
        identifier: PREFIX + id,
        ...reminderText(row, t),
        data: dataOf(row),
        hour,
        minute,
      });
    }
    return { scheduled: rows.length };
  });

// Ready for use: no screen needs it yet.
/** For tests on a phone: shows one of the reminders after a few seconds. */
export async function sendTestLocalReminder(
  row: Row,
  t: Translate,
  { delaySeconds = 5 } = {},
): Promise<boolean> {
  if (!(await hasLocalReminderPermission({ ask: true }))) return false;
  await nameNotificationChannels(t);
  await notifySoon({
    ...reminderText(row, t),
    data: dataOf(row),
    channelId: "default",
    seconds: delaySeconds,
  });
  return true;
}

interface TestMessage {
  conversationId: string;
  senderName: string;
  text: string;
}

// Ready for use: no screen needs it yet.
/** The same with a message that can be answered from the notification. */
export async function sendTestMessageNotification(message: TestMessage): Promise<boolean> {
  if (!(await hasLocalReminderPermission({ ask: true }))) return false;
  await nameNotificationChannels();
  const { conversationId, senderName, text } = message;
  const url = `/messages?id=${encodeURIComponent(conversationId)}`;
  await notifySoon({
    title: senderName,
    body: text,
    data: { url, conversationId },
    category: MESSAGE_NOTIFICATION_CATEGORY,
    channelId: "messages",
    seconds: 5,
  });
  return true;
}

// Ready for use: no screen needs it yet.
export const appointmentUrlFor = (isStaff: boolean): string => (isStaff ? "/coach/appointments" : "/day");
