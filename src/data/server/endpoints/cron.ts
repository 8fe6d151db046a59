// Ready for use: no screen needs it yet.

import { get } from "./row";

/** The server's scheduled jobs. */
export const cron = {
  dailyReset: get("/cron/daily-reset"),
  mealReminders: get("/cron/meal-reminders"),
  supplementReminders: get("/cron/supplement-reminders"),
  waterReminders: get("/cron/water-reminders"),
  exerciseReminders: get("/cron/exercise-reminders"),
  appointmentReminders: get("/cron/appointment-reminders"),
  followUpReminders: get("/cron/follow-up-reminders"),
};
