import { getRecord, putRecord } from "@/data/device/records";
import { serially } from "@/data/serially";
import {
  HEALTH_NUMBER_FIELDS,
  MENSTRUAL_FLOW_VALUES,
  pickHealthFields,
  pickSleepStages,
} from "@/domain/day/day-metrics";
import type { HealthDay } from "@/domain/health/records";
import { isoNow } from "@/platform/clock";
import { envelope } from "./envelope";

// The names below are those of stored records; they stay whichever platform the values come from.
const SOURCE = "apple_health";
const CONNECTION = `connection:${SOURCE}`;

interface HealthConnectionRecord {
  provider: string;
  connectedAt: string;
  lastSyncAt: string;
  latestDate: string | null;
}

const readConnection = () => getRecord<HealthConnectionRecord>("health", CONNECTION);

/**
 * Replaces the given days, except for the fields that could not be read this time. An empty list also marks the
 * health platform as connected.
 */
export const saveAppleHealthDays = async (
  days: readonly HealthDay[],
  unread: readonly (keyof HealthDay)[] = [],
) =>
  envelope(
    await serially("health", async () => {
      const kept = (Array.isArray(days) ? days : []).filter(({ date }) =>
        /^\d{4}-\d{2}-\d{2}$/.test(date ?? ""),
      );
      for (const day of kept) {
        const key = `day:${day.date}`;
        const before = unread.length > 0 ? await getRecord<HealthDay>("health", key) : null;
        const stays = Object.fromEntries(unread.map((field) => [field, before?.[field]]));
        await putRecord("health", key, {
          date: day.date,
          source: SOURCE,
          ...pickHealthFields({ ...stays, ...day }),
        });
      }
      const old = await readConnection();
      const at = isoNow();
      const newest = kept
        .map(({ date }) => date ?? "")
        .sort()
        .at(-1);
      await putRecord<HealthConnectionRecord>("health", CONNECTION, {
        provider: SOURCE,
        connectedAt: old?.connectedAt ?? at,
        lastSyncAt: at,
        latestDate: newest ?? old?.latestDate ?? null,
      });
      return { synced: true, days: kept.length };
    }),
  );

export async function getAppleHealthStatus() {
  const connection = await readConnection();
  if (!connection) return envelope({ connected: false, lastSyncAt: null, latestDay: null });
  const latestDay = connection.latestDate
    ? await getRecord<HealthDay>("health", `day:${connection.latestDate}`)
    : null;
  return envelope({ connected: true, lastSyncAt: connection.lastSyncAt, latestDay });
}

export async function getHealthDay(day: string, { targetSteps = null }: Pick<HealthDay, "targetSteps"> = {}) {
  if (!(await readConnection())) return envelope<HealthDay>({ connected: false, source: null, targetSteps });
  const result: HealthDay = { connected: true, source: null, targetSteps };
  const record = (await getRecord<HealthDay>("health", `day:${day}`)) ?? {};
  for (const field of HEALTH_NUMBER_FIELDS) {
    if (typeof record[field] !== "number") continue;
    result[field] = record[field];
    result.source = record.source;
  }
  if (typeof record.sleepMinutes === "number") {
    if (typeof record.sleepStart === "string") result.sleepStart = record.sleepStart;
    if (typeof record.sleepEnd === "string") result.sleepEnd = record.sleepEnd;
    const stages = pickSleepStages(record.sleepStages);
    if (stages) result.sleepStages = stages;
  }
  const flow = MENSTRUAL_FLOW_VALUES.find((value) => value === record.menstrualFlow);
  if (flow) result.menstrualFlow = flow;
  return envelope(result);
}
