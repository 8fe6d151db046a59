import type { HealthDay } from "@/domain/records";
import type { Row, Store } from "./store";

export type StoredHealthDay = HealthDay & { id: string; userId: string; date: string };
export type HealthConnection = Row & { connectedAt: string; lastSyncAt: string; latestDate: string | null };

export const healthDayTable = (store: Store) => store.table<StoredHealthDay>("healthDays");
/** By the person's id. */
export const healthConnections = (store: Store) => store.table<HealthConnection>("healthConnections");

/** What a phone has read joins the day; a value that it doesn't send stays. An empty list connects too. */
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
