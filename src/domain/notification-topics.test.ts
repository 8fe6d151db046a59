import { normalizeNotificationTopics } from "./notification-topics";

it.each([
  [null, {}],
  ["workout_reminder", {}],
  [[true], {}],
  [{ workout_reminder: true, meal_reminders: "yes", else: true }, { workout_reminder: true }],
])("keeps of %j the choices alone", (stored, topics) =>
  expect(normalizeNotificationTopics(stored)).toEqual(topics),
);
