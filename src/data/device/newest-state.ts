import { dayNumber, parseDayKey } from "@/domain/dates";
import { mergeDay } from "@/domain/day/merge-days";
import type { DailyLog, Measurement } from "@/domain/day/records";
import { asArray } from "@/domain/replies";
import type { WorkoutLog } from "@/domain/training/records";
import { now } from "@/platform/clock";
import { today } from "@/platform/today";
import type { RequestOptions } from "../server/api";
import { dailyLogs } from "../server/endpoints/daily-logs";
import { workoutLogs } from "../server/endpoints/workout-logs";
import { parseReplyPieces } from "../server/exchange";
import { fetchCheckInsUntil, fetchUntil } from "../server/fetch-until";
import { changedAt } from "./edit-times";
import type { LocalExportFile } from "./export-file";
import type { OwnedJob } from "./owned-job";
import type { DeviceRecord } from "./records";

// Conflict resolution for a move to a server that keeps its copy, which another phone may have edited: the newest
// version of a record wins, whichever phone moves last.

interface Changed {
  id?: string;
  updatedAt?: unknown;
}

type ByKey<Item> = ReadonlyMap<unknown, Item>;

/** The server's versions of the records that a phone is about to send. */
export interface ServerRecords {
  dailyLog: ByKey<DailyLog>;
  workoutLog: ByKey<WorkoutLog>;
  measurement: ByKey<Measurement>;
}

const byId = <Item extends Changed>(all: readonly Item[]): ByKey<Item> =>
  new Map(all.map((record) => [record.id, record]));

/** Whether a fetched list contains all our records. It compares ids, since a record may have another date there. */
const hasAll = (ours: readonly DeviceRecord[]) => (theirs: readonly Changed[]) => {
  const there = byId(theirs);
  return ours.every(({ id }) => there.has(id));
};

/** The days since the oldest of ours. A month more, as this phone's clock may be behind. */
async function readDays(
  userId: string,
  ours: readonly DeviceRecord[],
  options: RequestOptions,
): Promise<DailyLog[]> {
  const [oldest] = ours.flatMap(({ logDate }) => parseDayKey(logDate) ?? []).sort();
  if (!oldest) return [];
  const days = Math.max(1, dayNumber(today()) - dayNumber(oldest) + 31);
  return asArray(await dailyLogs.history({ days, userId }, options));
}

export async function readServerRecords(
  job: OwnedJob,
  { collections }: Pick<LocalExportFile, "collections">,
): Promise<ServerRecords> {
  const { owner: clientId } = job;
  // Read in pieces, each with its own timeout: years of data may take minutes on a slow line.
  const options = { ...job.options, read: parseReplyPieces };
  const { dailyLog = [], workoutLog = [], measurement = [] } = collections;
  const [days, workouts, checkIns] = await Promise.all([
    readDays(clientId, dailyLog, options),
    workoutLog.length === 0
      ? []
      : fetchUntil<WorkoutLog>(
          async (limit) => asArray(await workoutLogs.list({ clientId, limit }, options)),
          hasAll(workoutLog),
        ),
    measurement.length === 0
      ? []
      : fetchCheckInsUntil({ clientId, isEnough: hasAll(measurement), since: now() }, options),
  ]);
  job.check();
  return {
    dailyLog: new Map(days.map((day) => [parseDayKey(day.logDate ?? day.date), day])),
    workoutLog: byId(workouts),
    measurement: byId(checkIns),
  };
}

/**
 * The records to send: all days, and those check-ins and workouts that the server lacks or has in an older version. The
 * server merges days itself, and sent values win: so a day that is newer there is merged here first.
 */
export function withNewest(file: LocalExportFile, theirs: ServerRecords): LocalExportFile {
  const { dailyLog, workoutLog, measurement, ...others } = file.collections;
  const newer = (ours: DeviceRecord[] | undefined, there: ByKey<Changed>) =>
    ours?.filter((record) => {
      const known = there.get(record.id);
      return !known || changedAt(record) > changedAt(known);
    });
  const day = (ours: DeviceRecord): DeviceRecord => {
    const there = theirs.dailyLog.get(parseDayKey(ours.logDate));
    if (!there || changedAt(there) < changedAt(ours)) return ours;
    return { ...ours, ...mergeDay(ours as DailyLog, there), updatedAt: there.updatedAt };
  };
  const collections = {
    ...others,
    dailyLog: dailyLog?.map(day),
    workoutLog: newer(workoutLog, theirs.workoutLog),
    measurement: newer(measurement, theirs.measurement),
  };
  return { ...file, collections };
}
