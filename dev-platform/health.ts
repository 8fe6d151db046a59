import { type DayMetricPreferences, HEALTH_NUMBER_FIELDS } from "@/domain/day/day-metrics";
import type { HealthDay } from "@/domain/health/records";
import { profilesOf } from "./resources/nutrition";
import type { Row, Store } from "./store";

export type StoredHealthDay = HealthDay & { id: string; userId: string; date: string };
export type HealthConnection = Row & { connectedAt: string; lastSyncAt: string; latestDate: string | null };

export const healthDayTable = (store: Store) => store.table<StoredHealthDay>("healthDays");
/** By the person's id. */
export const healthConnections = (store: Store) => store.table<HealthConnection>("healthConnections");

/** Which of the day's metrics a person wants to see, and which the coach may; by the person's id. */
export const metricPreferencesOf = (store: Store) =>
  store.table<Row & { [Key in keyof DayMetricPreferences]: string[] }>("dayMetricPreferences");

/** A person's days, newest first. */
export const healthDaysOf = (store: Store, userId: string): StoredHealthDay[] =>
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

/** A day as the API returns it, also one without any values. */
export function shownHealthDay(
  store: Store,
  userId: string,
  date: string,
  days = healthDaysOf(store, userId),
): HealthDay {
  const {
    id: _id,
    userId: _userId,
    ...values
  } = days.find((record) => record.date === date) ?? { id: "", userId: "" };
  const hasValues = Object.keys(values).length > 1;
  return {
    ...values,
    date,
    connected: healthConnections(store).get(userId) !== undefined,
    source: hasValues ? "apple_health" : null,
    targetSteps: profilesOf(store).get(userId)?.targetSteps ?? null,
    latest: latestUpTo(date, days),
  };
}

/** Merges days from a phone, keeping values that it doesn't send. An empty list also counts as a connection. */
export function saveHealthDays(store: Store, userId: string, days: (HealthDay & { date: string })[]): void {
  const table = healthDayTable(store);
  for (const { latest: _latest, connected: _connected, ...values } of days) {
    const id = `${userId}:${values.date}`;
    table.put({ ...table.get(id), ...values, id, userId });
  }
  const time = new Date().toISOString();
  const known = healthConnections(store).get(userId);
  const latestDate =
    [known?.latestDate, ...days.map(({ date }) => date)].filter(Boolean).sort().at(-1) ?? null;
  healthConnections(store).put({
    id: userId,
    connectedAt: known?.connectedAt ?? time,
    lastSyncAt: time,
    latestDate,
  });
}
