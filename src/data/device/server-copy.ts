import { daysEndingOn, parseDayKey, shiftedDay } from "@/domain/dates";
import { pickHealthFields } from "@/domain/day/day-metrics";
import { mergeDay } from "@/domain/day/merge-days";
import type { DailyLog, Measurement } from "@/domain/day/records";
import type { HealthDay } from "@/domain/health/records";
import { asArray } from "@/domain/replies";
import { type DayKey, today } from "@/platform/today";
import { NO_CONNECTION } from "../server/exchange";
import { fetchHealthDays } from "../server/health-days";
import { runConcurrently } from "../server/run-concurrently";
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
import { onTheirDays } from "./move-to-phone";
import { readServerRecords } from "./newest-state";
import type { OwnedJob } from "./owned-job";
import { listPendingProgressPhotos } from "./pending-photos";
import type { Collection, DeviceRecord } from "./records";

// Completes the data of a phone in device-only mode from the copy that the server may still have. Unlike a move to the
// phone, it works for clients with a coach, too.

/** `readServerRecords` fetches until it has found the given records. The server has none of these: it fetches all. */
const NOT_ON_SERVER = {
  dailyLog: [{ logDate: "1970-01-01" }],
  workoutLog: [{ id: "nowhere" }],
  measurement: [{ id: "nowhere" }],
};

const YEAR = 365;

/**
 * The days with values of the health platform, requested by the year: back to the first year without any before
 * `oldest`. A month more, as this phone's clock may be behind.
 */
async function readHealthDays({ options }: OwnedJob, oldest: DayKey): Promise<HealthDay[]> {
  const found: HealthDay[] = [];
  for (let to = shiftedDay(today(), 31); ; to = shiftedDay(to, -YEAR)) {
    const days = (await fetchHealthDays(daysEndingOn(to, YEAR), options))
      .map((day) => ({ day, values: pickHealthFields(day) }))
      .filter(({ values }) => Object.keys(values).length > 0);
    if (days.length === 0 && to < oldest) return found;
    found.push(...days.map(({ day: { date, source }, values }) => ({ date, source, ...values })));
  }
}

const photosOf = ({ id: measurementId, photos }: Measurement): ExportedPhoto[] =>
  asArray(photos).map(({ url, angle, caption, uploadedAt: createdAt }) => ({
    url,
    angle,
    caption,
    createdAt,
    measurementId,
  }));

/** The newest state of a record that is in both places. */
function newestOf(name: Collection, here: DeviceRecord, there: DeviceRecord): DeviceRecord {
  const [older, newer] = changedAt(here) > changedAt(there) ? [there, here] : [here, there];
  if (name === "dailyLog")
    return { ...mergeDay(older as DailyLog, newer as DailyLog), updatedAt: newer.updatedAt } as DeviceRecord;
  return name === "health" ? { ...there, ...here } : newer;
}

/**
 * The photos that an earlier try hasn't downloaded. Photos of a check-in with the same angle and time can't be told
 * apart here, so they are skipped only if all of them are.
 */
async function missingOf(photos: readonly ExportedPhoto[]): Promise<ExportedPhoto[]> {
  const detailsOf = ({ measurementId, angle, createdAt }: ExportedPhoto) =>
    JSON.stringify([measurementId, angle || null, createdAt]);
  const here = (await listPendingProgressPhotos()).map(detailsOf);
  const all = photos.map(detailsOf);
  const countIn = (list: readonly string[], details: string) => list.filter((one) => one === details).length;
  return photos.filter((_, place) => countIn(here, all[place] ?? "") < countIn(all, all[place] ?? ""));
}

/**
 * Merges the server's copy into this phone's data, which are whole then. Throws if a photo that still exists can't be
 * downloaded, since the copy will be replaced.
 */
export async function fetchServerCopy(job: OwnedJob): Promise<void> {
  const theirs = await readServerRecords(job, { collections: NOT_ON_SERVER });
  const checkIns = [...theirs.measurement.values()];
  const dailyLog = [...theirs.dailyLog.values()];
  const workoutLog = [...theirs.workoutLog.values()];
  const days = [
    ...dailyLog.map(({ logDate, date }) => logDate ?? date),
    ...workoutLog.map(({ workoutDate }) => workoutDate),
    ...checkIns.map(({ date }) => date),
  ];
  const [oldest = today()] = days.flatMap((day) => parseDayKey(day) ?? []).sort();
  const measurement = checkIns.map(({ photos: _, ...checkIn }) => checkIn);
  const health = await readHealthDays(job, oldest);
  const collections = { dailyLog, workoutLog, measurement, health } as LocalExportFile["collections"];
  job.check();
  await importRecords({ version: LOCAL_EXPORT_VERSION, collections }, async (name, entries) => {
    const here = new Map(await job.entries(name));
    return entries.map(([key, there]) => {
      const held = here.get(key);
      return [key, held ? newestOf(name, held, there) : there];
    });
  });
  const photos = onTheirDays({ collections, photos: checkIns.flatMap(photosOf) });
  await runConcurrently(await missingOf(photos), async (photo) => {
    job.check();
    if (!(await importPhoto(job, photo)) && !(await isPhotoGone(photo))) throw new Error(NO_CONNECTION);
  });
  job.check();
  await noteOrigin(job.owner, "whole");
}
