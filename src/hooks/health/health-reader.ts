import { buildRecentDayKeys, toIsoDate } from "@/domain/dates";
import { type SleepRecord, sleepByDay } from "@/domain/health/nights";
import {
  DAILY_TOTALS,
  HEALTH_RECORD_TYPES,
  type HealthField,
  type HealthSyncDay,
  joinDays,
  readingsByDay,
  SINGLE_READINGS,
  SLEEP,
  totalsByDay,
  type ValuesByDay,
} from "@/domain/health/store-records";
import { now } from "@/platform/clock";
import {
  isHealthConnectReady,
  readableHealthTypes,
  readDailyTotals,
  readHealthRecords,
  requestHealthTypes,
  type TimeSpan,
} from "@/platform/health-connect";

export interface HealthReading {
  /** Oldest first; days of which nothing is known are left out. */
  days: HealthSyncDay[];
  /** What could not be read this time, as opposed to what has no value. */
  failed: HealthField[];
}

/** Requests read permissions. Some of them are enough. */
export async function requestHealthConnectAuthorization(): Promise<{
  granted: boolean;
  unavailable?: boolean;
}> {
  if (!(await isHealthConnectReady())) return { granted: false, unavailable: true };
  return { granted: (await requestHealthTypes(HEALTH_RECORD_TYPES)).length > 0 };
}

const readableTypes = async (): Promise<ReadonlySet<string>> =>
  new Set((await isHealthConnectReady()) ? await readableHealthTypes().catch(() => []) : []);

export const mayReadHealthConnect = async (): Promise<boolean> => (await readableTypes()).size > 0;

const HOUR_MS = 3_600_000;

/** A record may come from another time zone, where the first day began up to 26 hours earlier than here. */
const fromFarEast = ({ start, end }: TimeSpan): TimeSpan => ({
  start: new Date(start.getTime() - 26 * HOUR_MS),
  end,
});

interface Reading {
  type: string;
  /** The name in log messages. */
  name: string;
  fields: readonly HealthField[];
  read: (span: TimeSpan) => Promise<ValuesByDay>;
}

const READINGS: readonly Reading[] = [
  ...DAILY_TOTALS.map((row) => ({
    type: row.type,
    name: row.field,
    fields: [row.field],
    read: async (span: TimeSpan) => totalsByDay(row, await readDailyTotals(row.type, span)),
  })),
  ...SINGLE_READINGS.map((row) => ({
    type: row.type,
    name: row.field,
    fields: [row.field],
    read: async (span: TimeSpan) => readingsByDay(row, await readHealthRecords(row.type, fromFarEast(span))),
  })),
  {
    ...SLEEP,
    name: "sleep",
    // The first night began the evening before.
    read: async (span: TimeSpan) => {
      const { start, end } = fromFarEast(span);
      const evening = new Date(start.getTime() - 12 * HOUR_MS);
      const records: SleepRecord[] = await readHealthRecords(SLEEP.type, { start: evening, end });
      return sleepByDay(records);
    },
  },
];

/** The last days as the phone's health store has them, today's at the end. */
export async function readHealthConnectDaily(count: number): Promise<HealthReading> {
  const allowed = await readableTypes();
  const midnights = buildRecentDayKeys(count);
  const end = new Date(now());
  const [start = end] = midnights;
  const span = { start, end };
  const read: ValuesByDay[] = [];
  const failed: HealthField[] = [];
  for (const reading of READINGS.filter(({ type }) => allowed.has(type))) {
    try {
      read.push(await reading.read(span));
    } catch (error) {
      console.warn(`[health-connect] ${reading.name} unavailable`, (error as Error)?.message);
      failed.push(...reading.fields);
    }
  }
  return { days: joinDays(midnights.map(toIsoDate), read), failed };
}
