import { z } from "zod";
import { HEALTH_NUMBER_FIELDS } from "@/domain/day/day-metrics";
import { bodyOf, type Platform, queryOf, signedIn, wrapped } from "../app";
import {
  healthConnections,
  healthDaysOf,
  metricPreferencesOf,
  saveHealthDays,
  shownHealthDay,
} from "../health";
import { day } from "../shapes";

const numbers = Object.fromEntries(
  HEALTH_NUMBER_FIELDS.map((field) => [field, z.number().nonnegative().optional()]),
);

const daySchema = z.object({
  ...numbers,
  date: z.iso.date(),
  sleepStart: z.iso.datetime().optional(),
  sleepEnd: z.iso.datetime().optional(),
  sleepStages: z
    .array(z.object({ stage: z.string(), start: z.iso.datetime(), end: z.iso.datetime() }))
    .optional(),
  menstrualFlow: z.enum(["unspecified", "light", "medium", "heavy", "none"]).optional(),
});

const metricIds = z.array(z.string());
const preferencesSchema = z.object({ order: metricIds, visible: metricIds, sharedWithCoach: metricIds });

/** The data of the phone's health store, and which of the day's metrics a person wants to see. */
export function registerHealth({ api, store }: Platform): void {
  const connections = healthConnections(store);
  const preferences = metricPreferencesOf(store);

  api.post("/integrations/apple-health/sync", async (c) => {
    const userId = signedIn(c);
    const { days } = await bodyOf(c, z.object({ days: z.array(daySchema) }));
    saveHealthDays(store, userId, days);
    return c.json(wrapped({ synced: true, days: days.length }));
  });

  api.get("/integrations/apple-health/status", (c) => {
    const userId = signedIn(c);
    const connection = connections.get(userId);
    const latestDay = healthDaysOf(store, userId).find(({ date }) => date === connection?.latestDate) ?? null;
    return c.json(
      wrapped({ connected: connection !== undefined, lastSyncAt: connection?.lastSyncAt ?? null, latestDay }),
    );
  });

  api.get("/integrations/health/day", (c) => {
    const userId = signedIn(c);
    const { date } = queryOf(c, z.object({ date: day }));
    return c.json(wrapped(shownHealthDay(store, userId, date)));
  });

  api.get("/integrations/health/days", (c) => {
    const userId = signedIn(c);
    const { from, to = from } = queryOf(c, z.object({ from: day, to: day.optional() }));
    const days = healthDaysOf(store, userId);
    const dates: string[] = [];
    for (
      const date = new Date(from);
      date <= new Date(to) && dates.length < 400;
      date.setUTCDate(date.getUTCDate() + 1)
    ) {
      dates.push(date.toISOString().slice(0, 10));
    }
    return c.json(wrapped(dates.map((date) => shownHealthDay(store, userId, date, days))));
  });

  api.get("/day-metrics/preferences", (c) => {
    const { id: _id, ...own } = preferences.get(signedIn(c)) ?? { id: "" };
    return c.json(wrapped(own));
  });

  api.put("/day-metrics/preferences", async (c) => {
    const id = signedIn(c);
    const saved = await bodyOf(c, preferencesSchema);
    preferences.put({ ...saved, id });
    return c.json(wrapped(saved));
  });
}
