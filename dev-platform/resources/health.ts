import { z } from "zod";
import { HEALTH_NUMBER_FIELDS } from "@/domain/day/day-metrics";
import type { HealthDay } from "@/domain/records";
import { bodyOf, type Platform, queryOf, signedIn, wrapped } from "../app";
import { healthConnections, healthDayTable, type StoredHealthDay, saveHealthDays } from "../health";
import { day } from "../shapes";
import { profilesOf } from "./nutrition";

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

/** What the phone's health store has told, and which of the day's metrics a person wants to see. */
export function registerHealth({ api, store }: Platform): void {
  const connections = healthConnections(store);
  const preferences = store.table<z.output<typeof preferencesSchema> & { id: string }>(
    "dayMetricPreferences",
  );

  const daysOf = (userId: string) =>
    healthDayTable(store)
      .filter((record) => record.userId === userId)
      .sort((a, b) => b.date.localeCompare(a.date));

  /** Per field the newest value up to that day. */
  function latestUpTo(date: string, newestFirst: StoredHealthDay[]): HealthDay["latest"] {
    const before = newestFirst.filter((record) => record.date <= date);
    return Object.fromEntries(
      HEALTH_NUMBER_FIELDS.flatMap((field) => {
        const holder = before.find((record) => record[field] !== undefined);
        return holder ? [[field, { value: holder[field], date: holder.date }]] : [];
      }),
    );
  }

  function shownDay(userId: string, date: string, days: StoredHealthDay[]): HealthDay {
    const {
      id: _id,
      userId: _userId,
      ...values
    } = days.find((record) => record.date === date) ?? { id: "", userId: "" };
    const hasValues = Object.keys(values).length > 1;
    return {
      ...values,
      date,
      connected: connections.get(userId) !== undefined,
      source: hasValues ? "apple_health" : null,
      targetSteps: profilesOf(store).get(userId)?.targetSteps ?? null,
      latest: latestUpTo(date, days),
    };
  }

  api.post("/integrations/apple-health/sync", async (c) => {
    const userId = signedIn(c);
    const { days } = await bodyOf(c, z.object({ days: z.array(daySchema) }));
    saveHealthDays(store, userId, days);
    return c.json(wrapped({ synced: true, days: days.length }));
  });

  api.get("/integrations/apple-health/status", (c) => {
    const userId = signedIn(c);
    const connection = connections.get(userId);
    const latestDay = daysOf(userId).find(({ date }) => date === connection?.latestDate) ?? null;
    return c.json(
      wrapped({ connected: connection !== undefined, lastSyncAt: connection?.lastSyncAt ?? null, latestDay }),
    );
  });

  api.get("/integrations/health/day", (c) => {
    const userId = signedIn(c);
    const { date } = queryOf(c, z.object({ date: day }));
    return c.json(wrapped(shownDay(userId, date, daysOf(userId))));
  });

  api.get("/integrations/health/days", (c) => {
    const userId = signedIn(c);
    const { from, to = from } = queryOf(c, z.object({ from: day, to: day.optional() }));
    const days = daysOf(userId);
    const dates: string[] = [];
    for (
      const date = new Date(from);
      date <= new Date(to) && dates.length < 400;
      date.setUTCDate(date.getUTCDate() + 1)
    ) {
      dates.push(date.toISOString().slice(0, 10));
    }
    return c.json(wrapped(dates.map((date) => shownDay(userId, date, days))));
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
