import { fromIsoDate, onDay, parseDayKey, parseTimestamp, shiftedDate, toIsoDate } from "@/domain/dates";
import { pickHealthFields } from "@/domain/day/day-metrics";
import { mergeDay } from "@/domain/day/merge-days";
import type { DailyLog, Measurement } from "@/domain/day/records";
import type { HealthDay } from "@/domain/health/records";
import { asArray } from "@/domain/replies";
import type { WorkoutLog } from "@/domain/training/records";
import { isoNow, now } from "@/platform/clock";
import { runConcurrently } from "@/platform/run-concurrently";
import { type DayKey, today } from "@/platform/today";
import type { RequestOptions } from "../server/api";
import { dailyLogs } from "../server/endpoints/daily-logs";
import { integrations } from "../server/endpoints/integrations";
import { workoutLogs } from "../server/endpoints/workout-logs";
import { NO_CONNECTION, parseReplyPieces } from "../server/exchange";
import { fetchCheckInsUntil, fetchUntil } from "../server/fetch-until";
import { noteOrigin } from "./data-origin";
import { changedAt } from "./edit-times";
import {
  type ExportedPhoto,
  importPhoto,
  importRecords,
  isPhotoGone,
  LOCAL_EXPORT_VERSION,
  type LocalExportFile,
} from "./export-file";
import type { OwnedJob } from "./owned-job";
import type { Collection, DeviceRecord } from "./records";

// Completes the data of a phone in device-only mode from the copy that the server may still have. Unlike a move to the
// phone, it works for clients with a coach, too.

/** More days than anybody has logged. */
const ALL_DAYS = 36_500;
const YEAR = 365;

const isNeverEnough = () => false;

/** The days with values of the health platform, requested by the year. */
async function readHealthDays(since: DayKey, options: RequestOptions): Promise<HealthDay[]> {
  const found: HealthDay[] = [];
  const later = (day: DayKey, days: number) => toIsoDate(shiftedDate(fromIsoDate(day), days));
  for (let from = since; from <= today(); from = later(from, YEAR)) {
    for (const day of asArray(await integrations.healthDays(from, later(from, YEAR - 1), options))) {
      const values = pickHealthFields(day);
      if (Object.keys(values).length > 0) found.push({ date: day.date, source: day.source, ...values });
    }
  }
  return found;
}

/** A photo belongs to the day of its check-in, although the server dates it by its upload. */
const photosOf = ({ id, date, photos }: Measurement): ExportedPhoto[] => {
  const day = parseDayKey(date) ?? today();
  return asArray(photos).map(({ url, angle, caption, uploadedAt }) => ({
    url,
    angle,
    caption,
    createdAt: onDay(day, parseTimestamp(uploadedAt) ?? fromIsoDate(day)),
    measurementId: id,
  }));
};

async function readCopy(job: OwnedJob): Promise<LocalExportFile> {
  const { owner: clientId } = job;
  const options = { ...job.options, read: parseReplyPieces };
  const dailyLog = asArray(await dailyLogs.history({ days: ALL_DAYS, userId: clientId }, options));
  const workoutLog = await fetchUntil<WorkoutLog>(
    async (limit) => asArray(await workoutLogs.list({ clientId, limit }, options)),
    isNeverEnough,
  );
  const checkIns = await fetchCheckInsUntil({ clientId, isEnough: isNeverEnough, since: now() }, options);
  const days = [
    ...dailyLog.map(({ logDate, date }) => logDate ?? date),
    ...workoutLog.map(({ workoutDate }) => workoutDate),
    ...checkIns.map(({ date }) => date),
  ];
  const [oldest = today()] = days.flatMap((day) => parseDayKey(day) ?? []).sort();
  const collections = {
    dailyLog,
    workoutLog: [...workoutLog],
    measurement: checkIns.map(({ photos: _, ...checkIn }) => checkIn),
    health: await readHealthDays(oldest, options),
  } as LocalExportFile["collections"];
  return {
    version: LOCAL_EXPORT_VERSION,
    exportedAt: isoNow(),
    collections,
    photos: checkIns.flatMap(photosOf),
  };
}

/** The newest state of a record that is in both places. */
function newestOf(name: Collection, here: DeviceRecord, there: DeviceRecord): DeviceRecord {
  const [older, newer] = changedAt(here) > changedAt(there) ? [there, here] : [here, there];
  if (name === "dailyLog")
    return { ...mergeDay(older as DailyLog, newer as DailyLog), updatedAt: newer.updatedAt } as DeviceRecord;
  return name === "health" ? { ...there, ...here } : newer;
}

/**
 * Merges the server's copy into this phone's data, which are whole then. Throws if a photo that still exists can't be
 * downloaded, since the copy will be replaced.
 */
export async function fetchServerCopy(job: OwnedJob): Promise<void> {
  const copy = await readCopy(job);
  job.check();
  await importRecords(copy, async (name, entries) => {
    const here = new Map(await job.entries(name));
    return entries.map(([key, there]) => {
      const held = here.get(key);
      return [key, held ? newestOf(name, held, there) : there];
    });
  });
  await runConcurrently(copy.photos, async (photo) => {
    job.check();
    if (!(await importPhoto(job, photo)) && !(await isPhotoGone(photo))) throw new Error(NO_CONNECTION);
  });
  job.check();
  await noteOrigin(job.owner, "whole");
}
