import type { QueryClient } from "@tanstack/react-query";
import { isRefusal } from "@/data/device/failure-kinds";
import type { OutboxType } from "@/data/device/outbox";
import { type PhotoUpload, removePendingPhotoBlob } from "@/data/device/pending-photos";
import { body as bodyRoutes } from "@/data/server/endpoints/body";
import { dailyLogs } from "@/data/server/endpoints/daily-logs";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { workoutLogs } from "@/data/server/endpoints/workout-logs";
import { coversDay, fetchCheckInsUntil, fetchUntil } from "@/data/server/fetch-until";
import { parseDayKey, parseTimestamp } from "@/domain/dates";
import { type DayChange, formDayUpdate } from "@/domain/day/drink-changes";
import type { DailyLog, Measurement } from "@/domain/day/records";
import type { AdherenceDay, MealLog, SupplementLog } from "@/domain/nutrition/records";
import { asArray, idIn, type Reply, unwrap } from "@/domain/replies";
import type { WorkoutLog } from "@/domain/training/records";
import { today } from "@/platform/today";
import { type KeyPattern, keyMatches } from "../cache/key-match";
import { changesOn } from "../cache/optimistic-updates";
import { REFRESH } from "../cache/refresh";
import type { NutritionLogRequest } from "../on-device/days";
import * as deviceDays from "../on-device/days";
import { envelope } from "../on-device/envelope";
import { localAwareInQueue } from "../on-device/local-aware";
import * as deviceMeasurements from "../on-device/measurements";
import * as deviceWorkouts from "../on-device/workout-logs";
import {
  type AdherenceChange,
  conflictKeysOfTicks,
  dayOfTicks,
  listOfTicks,
  patchAdherenceCache,
  reapplyTicks,
  setsTicks,
  ticksToSupersede,
  ticksWithout,
  withTicks,
} from "./adherence-changes";
import { type ConsentDecision, sendConsent } from "./consent-changes";
import { changeCachedDay, conflictKeysOfDay, refusalOfDay, totalKeyOfDay, withUpdate } from "./day-changes";
import { type DayForChange, readForChange } from "./day-for-change";
import {
  dayOfMeal,
  hideMeal,
  isSameMeal,
  renewAmount,
  replaceMeal,
  sendMeal,
  showMeal,
} from "./meal-changes";
import {
  hideMeasurement,
  hidePhoto,
  isJoined,
  isSameMeasurement,
  type MeasurementDeletion,
  type MeasurementUpdate,
  type PhotoDeletion,
  refusalOfMeasurement,
  replaceMeasurement,
  showMeasurement,
  showMeasurementUpdate,
  valuesOfMeasurement,
  withCorrection,
} from "./measurement-changes";
import { decideOnPhotos, removeMeasurement } from "./measurement-deletion";
import type { OutboxRow, WithNewLogs } from "./outbox-row";
import { type ComparedPhoto, keepPhotoHere, mayBeSamePhoto, photosLike, uploadPhoto } from "./photo-upload";
import { conflictKeysOfProfile, formProfile, type ProfileChange, showProfile } from "./profile-changes";
import { entryOfRecord } from "./record-ids";
import {
  buildOptimisticSupplementLog,
  dayOfIntake,
  patchSupplementLogsCache,
  replaceSupplementLog,
  type SupplementIntake,
} from "./supplement-changes";
import {
  hasPlanArrived,
  isSameWorkout,
  replaceWorkout,
  sendWorkout,
  showWorkout,
  showWorkoutUpdate,
} from "./workout-changes";

const row = <Body, Answer = unknown>(fields: OutboxRow<Body, Answer>): OutboxRow<Body, Answer> => fields;

/** A record created here has two ids, its entry's and the server's. Both have to give the same conflict key. */
const recordKey = (kind: string, id: string): string => `${kind} ${entryOfRecord(id)}`;

/** Conflict keys of an updated record and of its changed fields. */
const keysOfUpdate = (kind: string, id: string, fields: object): string[] => {
  const record = recordKey(kind, id);
  return [record, ...Object.keys(fields).map((field) => `${field} of ${record}`)];
};

/** The records of all matching cached lists, without optimistic updates; undefined if none was ever fetched. */
function cachedRecords(
  client: QueryClient,
  pattern: KeyPattern,
  pick: (reply: never) => { id?: string }[],
): { id?: string }[] | undefined {
  const replies = client
    .getQueryCache()
    .getAll()
    .filter(({ queryKey }) => keyMatches(queryKey, pattern))
    .map((query) => changesOn(client).baseOf(query))
    .filter((reply) => reply !== undefined);
  return replies.length > 0 ? replies.flatMap((reply) => pick(reply as never)) : undefined;
}

const mealsOf = (reply: Reply<DailyLog>): MealLog[] => unwrap(reply)?.mealLogs ?? [];

export interface WorkoutLogUpdate {
  id: string;
  body: object;
}

/**
 * How the queue handles each kind of write. A new kind is one row: how it is sent, its conflict keys, its optimistic
 * update, and the queries to invalidate. Its name also joins `OutboxType` in `src/data/device/outbox.ts`.
 */
export const OUTBOX = {
  "dailyLogs.upsert": row<DayChange>({
    send: dailyLogs.upsert,
    device: deviceDays.upsertDailyLog,
    conflictKeys: conflictKeysOfDay,
    total: totalKeyOfDay,
    patch: (cache, update) =>
      changeCachedDay(cache, String(update.date ?? "").slice(0, 10), withUpdate(update)),
    refusal: refusalOfDay,
    refresh: REFRESH.days,
    // For totals, and for list items, which a retry would add twice.
    renew: {
      read: async (change, options) =>
        totalKeyOfDay(change) || change.activityLog ? readForChange(change, options) : null,
      form: (change, day: DayForChange | null) =>
        formDayUpdate({ ...change, ...day?.counted }, day?.data?.lifestyleMetrics),
    },
  }),

  "nutrition.log": row<NutritionLogRequest, Reply<MealLog>>({
    send: sendMeal,
    device: deviceDays.logNutrition,
    conflictKeys: () => [],
    patch: showMeal,
    saved: (cache, answer, request, entry) => {
      replaceMeal(cache, request, entry, unwrap(answer));
      reapplyTicks(cache, dayOfMeal(request));
    },
    refusal: "app.searchSheet.logError",
    foodOf: ({ payload }) => payload?.mealName,
    refresh: REFRESH.meals,
    renew: renewAmount,
    createdId: idIn,
    dedupe: {
      cached: (client, request, owner) =>
        cachedRecords(client, ["daily-logs", { date: dayOfMeal(request), userId: owner }], mealsOf),
      read: async (request, options) =>
        mealsOf(
          await localAwareInQueue(
            () => dailyLogs.get({ date: dayOfMeal(request), userId: options.owner }, options),
            () => deviceDays.getDailyLog({ date: dayOfMeal(request) }),
          ),
        ),
      same: isSameMeal,
    },
  }),

  "nutrition.deleteLog": row<{ id: string } & WithNewLogs>({
    send: ({ id }, options) => nutrition.deleteLog(id, options),
    device: ({ id }) => deviceDays.deleteMealLog(id),
    conflictKeys: ({ id }) => [recordKey("meal", id)],
    patch: (cache, { id }) => hideMeal(cache, id),
    refusal: "app.day.plannedFoodTakeError",
    refresh: REFRESH.meals,
    deletes: true,
    without: ({ id, newLogs }, log) =>
      id === log ? null : { id, newLogs: newLogs?.filter((one) => one !== log) },
  }),

  "nutrition.logSupplement": row<SupplementIntake, Reply<SupplementLog>>({
    send: nutrition.logSupplement,
    conflictKeys: (intake) => [`supplement ${intake.supplementId} of ${dayOfIntake(intake)}`],
    patch: (cache, intake, entry) => {
      if (intake.supplementId)
        patchSupplementLogsCache(cache, dayOfIntake(intake), buildOptimisticSupplementLog(intake, entry));
    },
    saved: (cache, answer, intake, { id }) =>
      replaceSupplementLog(cache, dayOfIntake(intake), id, unwrap(answer)),
    refusal: "app.day.vitaminLogError",
    refresh: [["nutrition", "supplement-logs"], ["daily-logs"]],
    createdId: idIn,
    dedupe: {
      cached: (client, intake, owner) =>
        cachedRecords(
          client,
          ["nutrition", "supplement-logs", { date: dayOfIntake(intake), clientId: owner }],
          asArray,
        ),
      read: async (intake, options) =>
        asArray(
          await nutrition.supplementLogs({ date: dayOfIntake(intake), clientId: options.owner }, options),
        ),
      same: (log: SupplementLog, intake) => log.supplementId === intake.supplementId,
    },
  }),

  "nutrition.setAdherence": row<AdherenceChange>({
    send: nutrition.setAdherence,
    conflictKeys: conflictKeysOfTicks,
    supersededBy: ticksToSupersede,
    total: listOfTicks,
    patch: (cache, change) => patchAdherenceCache(cache, dayOfTicks(change), change),
    without: ticksWithout,
    refusal: "app.day.plannedFoodTakeError",
    refresh: [["nutrition", "adherence"]],
    renew: {
      read: (change, options) =>
        nutrition.adherence({ date: dayOfTicks(change), userId: options.owner }, options).catch((error) => {
          // If the server refuses to list ticks, there are none to clear.
          if (setsTicks(change) || !isRefusal(error)) throw error;
          return null;
        }),
      form: (change, newest: Reply<AdherenceDay>) => {
        const before = unwrap(newest)?.records ?? [];
        const records = withTicks(before, change);
        // Most logs tick nothing off: then nothing is sent.
        if (JSON.stringify(records) === JSON.stringify(before)) return null;
        return { date: dayOfTicks(change), planId: change.planId ?? null, records };
      },
    },
  }),

  "nutrition.upsertProfile": row<ProfileChange>({
    send: nutrition.upsertProfile,
    conflictKeys: conflictKeysOfProfile,
    // Requests carry unchanged fields along, so any two conflict.
    total: () => "profile",
    patch: showProfile,
    refusal: "app.dialog.profile.saveError",
    refresh: [["nutrition", "profile"]],
    renew: { read: (_, options) => nutrition.profile(options), form: formProfile },
  }),

  "workoutLogs.create": row<WorkoutLog, Reply<WorkoutLog>>({
    send: sendWorkout,
    device: deviceWorkouts.createWorkoutLog,
    isReady: hasPlanArrived,
    conflictKeys: () => [],
    patch: showWorkout,
    saved: (cache, answer, _log, entry) => replaceWorkout(cache, entry, unwrap(answer)),
    refusal: "app.workout.saveError",
    staysWhenRefused: true,
    refresh: REFRESH.workouts,
    createdId: idIn,
    dedupe: {
      cached: (client, log, owner) =>
        cachedRecords(client, ["workout-logs", "list", { clientId: log.clientId ?? owner }], asArray),
      read: async (log, options) => {
        const clientId = log.clientId ?? options.owner;
        const start = parseTimestamp(log.workoutDate)?.getTime() ?? 0;
        return fetchUntil(
          async (limit) =>
            asArray(
              await localAwareInQueue(
                () => workoutLogs.list({ clientId, limit }, options),
                () => deviceWorkouts.listWorkoutLogs({ limit }),
              ),
            ),
          (logs) => (parseTimestamp(logs.at(-1)?.workoutDate)?.getTime() ?? 0) < start,
        );
      },
      same: isSameWorkout,
    },
  }),

  "workoutLogs.update": row<WorkoutLogUpdate>({
    send: ({ id, body }, options) => workoutLogs.update(id, body, options),
    device: ({ id, body }) => deviceWorkouts.updateWorkoutLog(id, body),
    conflictKeys: ({ id, body }) => keysOfUpdate("workout", id, body),
    patch: (cache, { id, body }) => showWorkoutUpdate(cache, id, body),
    refusal: "app.workout.rpe.saveError",
    refresh: REFRESH.workouts,
  }),

  "body.addMeasurement": row<Measurement, Reply<Measurement>>({
    send: bodyRoutes.addMeasurement,
    device: deviceMeasurements.addMeasurement,
    // The value that arrives last counts for a day, so the order matters.
    conflictKeys: valuesOfMeasurement,
    isForPhotos: (measurement) => valuesOfMeasurement(measurement).length === 0,
    patch: showMeasurement,
    saved: (cache, answer, _measurement, entry) => replaceMeasurement(cache, entry, unwrap(answer)),
    refusal: refusalOfMeasurement,
    refresh: REFRESH.body,
    createdId: idIn,
    dedupe: {
      cached: (client, { clientId }, owner) =>
        cachedRecords(client, ["body", "measurements", { clientId: clientId ?? owner }], asArray),
      read: ({ clientId, date }, options, since) =>
        localAwareInQueue(
          () => {
            const isEnough = coversDay(parseDayKey(date) ?? today());
            const search = { clientId: clientId ?? options.owner, isEnough, since };
            return fetchCheckInsUntil(search, options).catch((error) => {
              // The client may have left their coach: then the server refuses the measurement as well.
              if (clientId && isRefusal(error)) return [];
              throw error;
            });
          },
          async () => asArray(await deviceMeasurements.listMeasurements({})),
        ),
      same: isSameMeasurement,
    },
  }),

  "body.updateMeasurement": row<MeasurementUpdate>({
    send: bodyRoutes.updateMeasurement,
    device: deviceMeasurements.updateMeasurement,
    conflictKeys: ({ id, ...fields }) => keysOfUpdate("measurement", id, fields),
    corrects: withCorrection,
    patch: showMeasurementUpdate,
    refusal: refusalOfMeasurement,
    refresh: REFRESH.body,
  }),

  "body.deleteMeasurement": row<MeasurementDeletion>({
    send: removeMeasurement,
    device: async (deletion) =>
      isJoined(deletion) ? envelope(null) : deviceMeasurements.deleteMeasurement(deletion),
    without: ({ joins: _, ...deletion }, id) => (deletion.id === id ? null : deletion),
    renew: decideOnPhotos,
    conflictKeys: ({ id }) => [recordKey("measurement", id)],
    patch: hideMeasurement,
    refusal: "app.progress.measurementDeleteFailed",
    refresh: REFRESH.body,
    deletes: true,
  }),

  "body.uploadPhoto": row<PhotoUpload>({
    send: uploadPhoto,
    device: keepPhotoHere,
    // If their pictures can't be downloaded, photos differ only by angle. So those of one angle are sent in sequence,
    // or one could be mistaken for the one before whose response got lost.
    conflictKeys: ({ pendingPhotoId, measurementId, angle }) => [
      `photo ${pendingPhotoId}`,
      `${angle} of ${recordKey("measurement", measurementId)}`,
    ],
    refusal: "app.dialog.photo.uploadFailed",
    refresh: REFRESH.photos,
    createdId: idIn,
    photo: true,
    kept: {
      clear: ({ pendingPhotoId }) => removePendingPhotoBlob(pendingPhotoId),
      keepHere: keepPhotoHere,
    },
    dedupe: {
      cached: () => undefined,
      read: (upload, options, since) =>
        localAwareInQueue(
          () => photosLike(upload, options, since),
          async () => [],
        ),
      same: mayBeSamePhoto,
      isCertainMatch: ({ isMatch }: ComparedPhoto) => isMatch === true,
    },
  }),

  "body.deletePhoto": row<PhotoDeletion>({
    send: ({ id }, options) => bodyRoutes.deletePhoto({ id }, options),
    conflictKeys: ({ id }) => [recordKey("photo", id)],
    // The upload may have arrived while the photo was on screen.
    patch: hidePhoto,
    refusal: "app.progress.photoDeleteFailed",
    refresh: REFRESH.photos,
    deletes: true,
    photo: true,
  }),

  "consent.save": row<ConsentDecision>({
    send: sendConsent,
    conflictKeys: () => ["consent"],
    // Each decision is a whole one: an earlier one that arrives late would undo it.
    total: () => "consent",
    refusal: "app.more.companyOffers.saveFailed",
    refresh: [],
  }),
} satisfies Record<OutboxType, object>;

export type SendableType = keyof typeof OUTBOX;
export type OutboxBody<Type extends SendableType> = Parameters<(typeof OUTBOX)[Type]["send"]>[0];
