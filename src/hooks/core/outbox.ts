import type { QueryClient } from "@tanstack/react-query";
import { getPendingPhotoUploadDataUrl, removePendingPhotoBlob } from "@/data/device/pending-photos";
import type { RequestOptions } from "@/data/server/api";
import { body as bodyRoutes } from "@/data/server/endpoints/body";
import { dailyLogs } from "@/data/server/endpoints/daily-logs";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { workoutLogs } from "@/data/server/endpoints/workout-logs";
import { storedDay } from "@/domain/dates";
import { numberOrZero } from "@/domain/numbers";
import { upsertAdherenceRecord, withoutAdherenceRecord } from "@/domain/nutrition/plan-meals";
import type {
  AdherenceDay,
  AdherenceRecord,
  DailyLog,
  DailyLogUpsert,
  MealLog,
  Measurement,
  ProgressPhoto,
  SupplementLog,
  WorkoutLog,
} from "@/domain/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";
import type { NutritionLogRequest } from "../device/days";
import * as deviceDays from "../device/days";
import { changesOn } from "./changes";
import { inDay, thingsOfDay, withUpdate } from "./day-changes";
import { inList, inRecord } from "./in-reply";
import { type KeyPattern, keyMatches } from "./key-match";
import { dayOfMeal, hideMeal, isSameMeal, replaceMeal, showMeal } from "./meal-changes";
import type { OutboxRow } from "./outbox-row";
import { REFRESH } from "./refresh";

const row = <Body, Answer = unknown>(fields: OutboxRow<Body, Answer>): OutboxRow<Body, Answer> => fields;

const idOf = (answer: unknown): string | null => unwrap(answer as Reply<{ id?: string }>)?.id ?? null;

/** What is missing on the server is deleted. */
const gone = async (deleting: Promise<unknown>): Promise<unknown> =>
  deleting.catch((error) => {
    if (error?.status === 404) return null;
    throw error;
  });

/** The records of the first cached list that matches, as the server gave them. */
function cachedList<Item>(
  client: QueryClient,
  pattern: KeyPattern,
  pick: (reply: unknown) => Item[],
): Item[] | undefined {
  const query = client
    .getQueryCache()
    .getAll()
    .find(({ queryKey }) => keyMatches(queryKey, pattern));
  const reply = query && changesOn(client).beneath(query);
  return reply === undefined ? undefined : pick(reply);
}

const listOf = <Item>(reply: unknown): Item[] => asArray(reply as Item[]);
const mealsOf = (reply: unknown): MealLog[] => unwrap(reply as Reply<DailyLog>)?.mealLogs ?? [];

export interface WorkoutLogUpdate {
  id: string;
  body: object;
}

/** One tick of a day's meal plan, or the whole list as a screen has it. */
export interface AdherenceChange {
  date: string;
  planId?: string | null;
  records?: AdherenceRecord[];
  set?: AdherenceRecord[];
  clear?: string[];
}

export interface SupplementIntake {
  supplementId: string;
  dosage?: string | null;
  notes?: string | null;
  takenAt?: string;
  date?: string;
}

function withTicks(
  records: AdherenceRecord[] | null | undefined,
  { records: whole, set = [], clear = [] }: AdherenceChange,
) {
  const cleared = clear.reduce(withoutAdherenceRecord, whole ?? records ?? []);
  return set.reduce((all, record) => upsertAdherenceRecord(all, record.planMealFoodId, record), cleared);
}

const dayOfIntake = ({ takenAt, date }: SupplementIntake): string =>
  String(takenAt ?? date ?? "").slice(0, 10);

const MEASURED = [
  "weight",
  "bodyFat",
  "neck",
  "shoulders",
  "chest",
  "arms",
  "waist",
  "hips",
  "thighs",
  "calves",
] as const;
const isSameMeasurement = (stored: Measurement, sent: Measurement): boolean =>
  storedDay(stored.date) === storedDay(sent.date) &&
  MEASURED.every((field) => !sent[field] || numberOrZero(stored[field]) === numberOrZero(sent[field]));

const BODY = [["body"], ["clients", "progress"], ["nutrition", "profile"]];

export interface PhotoUpload {
  pendingPhotoId: string;
  measurementId: string;
  angle: string;
  caption?: string;
  clientId?: string;
}

/** Sends a photo that the device keeps until it has arrived. */
async function uploadPhoto(
  { pendingPhotoId, measurementId, angle, caption }: PhotoUpload,
  options: RequestOptions,
): Promise<unknown> {
  const imageBase64 = await getPendingPhotoUploadDataUrl(pendingPhotoId);
  if (!imageBase64) throw new Error("Pending photo blob missing from device storage");
  const answer = await bodyRoutes.uploadPhoto(
    { measurementId, angle, imageBase64, ...(caption && { caption }) },
    options,
  );
  await removePendingPhotoBlob(pendingPhotoId).catch(() => undefined);
  return answer;
}

/** The latest figures of a client's progress follow what they have just measured. */
const withLatest = (measurement: Measurement) =>
  inRecord((progress: { summary?: object; measurements?: Measurement[] }) => ({
    ...progress,
    summary: {
      ...progress.summary,
      ...(measurement.weight && { latestWeight: numberOrZero(measurement.weight) }),
      ...(measurement.bodyFat && { latestBodyFat: numberOrZero(measurement.bodyFat) }),
    },
    ...(progress.measurements && { measurements: [measurement, ...progress.measurements] }),
  }));

/**
 * What the queue does with each kind of write. A new kind is one row: how it is sent, what it changes, what shows at
 * once and what is read again afterwards.
 */
export const OUTBOX = {
  "dailyLogs.upsert": row<DailyLogUpsert>({
    send: dailyLogs.upsert,
    device: deviceDays.upsertDailyLog,
    things: thingsOfDay,
    patch: (cache, update) => {
      const day = String(update.date ?? "").slice(0, 10);
      cache.update(["daily-logs", { date: day }], inDay(day, withUpdate(update)));
    },
    refresh: REFRESH.days,
  }),

  "nutrition.log": row<NutritionLogRequest>({
    send: nutrition.log,
    device: deviceDays.logNutrition,
    things: () => [],
    patch: showMeal,
    saved: (cache, answer, request, entry) =>
      replaceMeal(cache, request, entry, unwrap(answer as Reply<MealLog>)),
    refresh: REFRESH.meals,
    createdId: idOf,
    recognise: {
      cached: (client, request) => cachedList(client, ["daily-logs", { date: dayOfMeal(request) }], mealsOf),
      read: async (request, options) =>
        mealsOf(await dailyLogs.get({ date: dayOfMeal(request), userId: options.owner }, options)),
      same: isSameMeal,
    },
  }),

  "nutrition.deleteLog": row<{ id: string }>({
    send: ({ id }, options) => gone(nutrition.deleteLog(id, options)),
    device: ({ id }) => deviceDays.deleteMealLog(id),
    things: ({ id }) => [`meal ${id}`],
    patch: (cache, { id }) => hideMeal(cache, id),
    refresh: REFRESH.meals,
    deletes: true,
  }),

  "nutrition.logSupplement": row<SupplementIntake>({
    send: nutrition.logSupplement,
    things: (intake) => [`supplement ${intake.supplementId} of ${dayOfIntake(intake)}`],
    patch: (cache, intake, { id, createdAt }) => {
      if (!intake.supplementId) return;
      const { supplementId, dosage, notes, takenAt = createdAt } = intake;
      const taken: SupplementLog = {
        id,
        supplementId,
        dosage: dosage || null,
        notes: notes || null,
        takenAt,
        pending: true,
      };
      const withIt = inList((logs: SupplementLog[]) =>
        logs.some((log) => log.supplementId === supplementId) ? logs : [taken, ...logs],
      );
      cache.update(["nutrition", "supplement-logs"], (reply, key) => {
        const { date } = (key[2] ?? {}) as { date?: string };
        return !date || date === dayOfIntake({ ...intake, takenAt }) ? withIt(reply) : reply;
      });
    },
    refresh: [["nutrition", "supplement-logs"], ["daily-logs"]],
    createdId: idOf,
    recognise: {
      cached: (client, intake) =>
        cachedList(
          client,
          ["nutrition", "supplement-logs", { date: dayOfIntake(intake) }],
          listOf<SupplementLog>,
        ),
      read: async (intake, options) =>
        listOf(
          await nutrition.supplementLogs({ date: dayOfIntake(intake), clientId: options.owner }, options),
        ),
      same: (log: SupplementLog, intake) => log.supplementId === intake.supplementId,
    },
  }),

  "nutrition.setAdherence": row<AdherenceChange>({
    send: nutrition.setAdherence,
    things: ({ date }) => [`adherence of ${date.slice(0, 10)}`],
    patch: (cache, change) => {
      const day = change.date.slice(0, 10);
      cache.update(["nutrition", "adherence", { date: day }], (reply: unknown) => {
        const before = unwrap(reply as Reply<AdherenceDay>);
        const after = {
          logDate: day,
          planId: change.planId ?? null,
          records: withTicks(before?.records, change),
        };
        const isObject = typeof reply === "object" && reply !== null;
        return isObject && !("data" in reply)
          ? { ...reply, ...after }
          : { ...(reply as object), data: { ...before, ...after } };
      });
    },
    refresh: [["nutrition", "adherence"]],
    renew: {
      read: ({ date }, options) =>
        nutrition.adherence({ date: date.slice(0, 10), userId: options.owner }, options),
      form: (change, newest: Reply<AdherenceDay>) => {
        const records = withTicks(unwrap(newest)?.records, change);
        return { date: change.date.slice(0, 10), planId: change.planId ?? null, records };
      },
    },
  }),

  "nutrition.upsertProfile": row<object>({
    send: nutrition.upsertProfile,
    things: (fields) => Object.keys(fields).map((field) => `profile ${field}`),
    patch: (cache, fields) =>
      cache.update(
        ["nutrition", "profile"],
        inRecord((profile) => ({ ...profile, ...fields })),
      ),
    refresh: [["nutrition", "profile"]],
  }),

  "workoutLogs.create": row<WorkoutLog>({
    send: workoutLogs.create,
    device: deviceDays.createWorkoutLog,
    things: () => [],
    patch: (cache, log, { id, createdAt }) =>
      cache.update(
        ["workout-logs", "list", { clientId: log.clientId }],
        inList((logs: WorkoutLog[]) => [{ ...log, id, createdAt }, ...logs]),
      ),
    refresh: REFRESH.workouts,
    createdId: idOf,
    recognise: {
      cached: (client, log) =>
        cachedList(client, ["workout-logs", "list", { clientId: log.clientId }], listOf<WorkoutLog>),
      read: async (log, options) =>
        listOf(await workoutLogs.list({ clientId: log.clientId ?? options.owner, limit: 30 }, options)),
      same: (stored: WorkoutLog, log) =>
        new Date(stored.workoutDate ?? 0).getTime() === new Date(log.workoutDate ?? 0).getTime() &&
        (stored.routineId ?? null) === (log.routineId ?? null),
    },
  }),

  "workoutLogs.update": row<WorkoutLogUpdate>({
    send: ({ id, body }, options) => workoutLogs.update(id, body, options),
    device: ({ id, body }) => deviceDays.updateWorkoutLog(id, body),
    things: ({ id }) => [`workout ${id}`],
    patch: (cache, { id, body }) =>
      cache.update(
        ["workout-logs", "list"],
        inList((logs: WorkoutLog[]) => logs.map((log) => (log.id === id ? { ...log, ...body } : log))),
      ),
    refresh: REFRESH.workouts,
  }),

  "body.addMeasurement": row<Measurement>({
    send: bodyRoutes.addMeasurement,
    device: deviceDays.addMeasurement,
    things: () => [],
    patch: (cache, measurement, { id, createdAt }) => {
      const shown = { ...measurement, id, createdAt, photos: [] };
      const clientId = measurement.clientId;
      cache.update(
        ["body", "measurements", ...(clientId ? [{ clientId }] : [])],
        inList((all: Measurement[]) => [shown, ...all]),
      );
      cache.update(["clients", "progress", ...(clientId ? [clientId] : [])], withLatest(shown));
    },
    refresh: BODY,
    createdId: idOf,
    recognise: {
      cached: (client) => cachedList(client, ["body", "measurements"], listOf<Measurement>),
      read: async ({ clientId }, options) =>
        listOf(await bodyRoutes.measurements({ clientId: clientId ?? options.owner, take: 30 }, options)),
      same: isSameMeasurement,
    },
  }),

  "body.updateMeasurement": row<Measurement & { id: string }>({
    send: bodyRoutes.updateMeasurement,
    device: deviceDays.updateMeasurement,
    things: ({ id }) => [`measurement ${id}`],
    patch: (cache, fields) =>
      cache.update(
        ["body", "measurements"],
        inList((all: Measurement[]) =>
          all.map((one) => (one.id === fields.id ? { ...one, ...fields } : one)),
        ),
      ),
    refresh: BODY,
  }),

  "body.deleteMeasurement": row<{ id: string }>({
    send: (which, options) => gone(bodyRoutes.deleteMeasurement(which, options)),
    device: deviceDays.deleteMeasurement,
    things: ({ id }) => [`measurement ${id}`],
    patch: (cache, { id }) =>
      cache.update(
        ["body", "measurements"],
        inList((all: Measurement[]) => all.filter((one) => one.id !== id)),
      ),
    refresh: BODY,
    deletes: true,
  }),

  "body.uploadPhoto": row<PhotoUpload>({
    send: uploadPhoto,
    things: ({ pendingPhotoId }) => [`photo ${pendingPhotoId}`],
    refresh: [["pending-photos"], ["body"], ["clients", "progress"]],
    createdId: idOf,
    photo: true,
    recognise: {
      cached: () => undefined,
      read: async ({ measurementId, clientId }, options) => {
        const params = { clientId: clientId ?? options.owner, take: 100 };
        const all = listOf<Measurement>(await bodyRoutes.measurements(params, options));
        return all.find(({ id }) => id === measurementId)?.photos ?? [];
      },
      same: (photo: ProgressPhoto, { angle }) => (photo.angle ?? "front") === angle,
    },
  }),

  "body.deletePhoto": row<{ id: string }>({
    send: (which, options) => gone(bodyRoutes.deletePhoto(which, options)),
    things: ({ id }) => [`photo ${id}`],
    refresh: [["pending-photos"], ["body"]],
    deletes: true,
    photo: true,
  }),
};

export type SendableType = keyof typeof OUTBOX;
export type OutboxBody<Type extends SendableType> = Parameters<(typeof OUTBOX)[Type]["send"]>[0];
