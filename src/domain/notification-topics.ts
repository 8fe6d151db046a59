/** What a person can be reminded of or told about, with the text that names it in the settings. */
export const NOTIFICATION_TOPICS = {
  workout: { id: "workout_reminder", labelKey: "app.more.notif.workout" },
  meals: { id: "meal_reminders", labelKey: "app.more.notif.meals" },
  water: { id: "water_nudges", labelKey: "app.more.notif.water" },
  coachMessages: { id: "coach_messages", labelKey: "app.more.notif.coach" },
} as const;

export type NotificationTopicId = (typeof NOTIFICATION_TOPICS)[keyof typeof NOTIFICATION_TOPICS]["id"];

export const NOTIFICATION_TOPIC_IDS: NotificationTopicId[] = Object.values(NOTIFICATION_TOPICS).map(
  ({ id }) => id,
);

/** The known topics of a stored record. A missing topic counts as off. */
export function normalizeNotificationTopics(value: unknown): Partial<Record<NotificationTopicId, boolean>> {
  const chosen = Object(value);
  return Object.fromEntries(
    NOTIFICATION_TOPIC_IDS.flatMap((id) => (typeof chosen[id] === "boolean" ? [[id, chosen[id]]] : [])),
  );
}

// Ready for use: no screen needs it yet.
/** Picks the users who have a topic switched on, as a filter for their records. */
export const topicEnabledWhere = (id: NotificationTopicId) => ({
  notificationTopics: { path: [id], equals: true },
});
