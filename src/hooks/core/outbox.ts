import type { QueryClient } from "@tanstack/react-query";
import { isRefusal } from "@/data/device/failure-kinds";
import type { OutboxType } from "@/data/device/outbox";
import { type PhotoUpload, removePendingPhotoBlob } from "@/data/device/pending-photos";
import { body as bodyRoutes } from "@/data/server/endpoints/body";
import { dailyLogs } from "@/data/server/endpoints/daily-logs";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { workoutLogs } from "@/data/server/endpoints/workout-logs";
import { checkInsBack, reachesTo, readBack } from "@/data/server/far-back";
import { readMoment, storedDay } from "@/domain/dates";
import { type DayChange, formDayUpdate } from "@/domain/day/drink-changes";
import type { DailyLog, Measurement } from "@/domain/day/records";
import type { AdherenceDay, MealLog, SupplementLog } from "@/domain/nutrition/records";
import { asArray, idIn, type Reply, unwrap } from "@/domain/replies";
import type { WorkoutLog } from "@/domain/training/records";
import { today } from "@/platform/today";
import type { NutritionLogRequest } from "../device/days";
import * as deviceDays from "../device/days";
import { envelope } from "../device/envelope";
import {
  type AdherenceChange,
  dayOfTicks,
  listOfTicks,
  patchAdherenceCache,
  setsTicks,
  showTicksAnew,
  thingsOfTicks,
  ticksToOutdate,
  ticksWithout,
  withTicks,
} from "./adherence-changes";
import { entryOfRecord } from "./arrivals";
import { changesOn } from "./changes";
import { type ConsentDecision, sendConsent } from "./consent-changes";
import { changeCachedDay, refusalOfDay, thingsOfDay, totalOfDay, withUpdate } from "./day-changes";
import { type DayForChange, readForChange } from "./day-for-change";
import { type KeyPattern, keyMatches } from "./key-match";
import { localAwareInQueue } from "./local-aware";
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
import { type ComparedPhoto, keepPhotoHere, mayBeIt, photosLike, uploadPhoto } from "./photo-upload";
import { formProfile, type ProfileChange, showProfile, thingsOfProfile } from "./profile-changes";
import { REFRESH } from "./refresh";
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

/** A record that was made here has two names, its entry's id and the server's. What concerns it has to have one. */
const thing = (kind: string, id: string): string => `${kind} ${entryOfRecord(id)}`;

/** A record that is changed, and which of its fields. */
const thingsIn = (kind: string, id: string, fields: object): string[] => {
  const record = thing(kind, id);
  return [record, ...Object.keys(fields).map((field) => `${field} of ${record}`)];
};

/** The records of all cached lists that match, as the server gave them; undefined if none was ever read. */
function cachedRecords(
  client: QueryClient,
  pattern: KeyPattern,
  pick: (reply: never) => { id?: string }[],
): { id?: string }[] | undefined {
  const replies = client
    .getQueryCache()
    .getAll()
    .filter(({ queryKey }) => keyMatches(queryKey, pattern))
    .map((query) => changesOn(client).beneath(query))
    .filter((reply) => reply !== undefined);
  return replies.length > 0 ? replies.flatMap((reply) => pick(reply as never)) : undefined;
}

const mealsOf = (reply: Reply<DailyLog>): MealLog[] => unwrap(reply)?.mealLogs ?? [];

export interface WorkoutLogUpdate {
  id: string;
  body: object;
}

/**
 * What the queue does with each kind of write. A new kind is one row: how it is sent, what it changes, what shows at
 * once and what is read again afterwards. Its name also joins `OutboxType` in `src/data/device/outbox.ts`.
 */
export const OUTBOX = {
  "dailyLogs.upsert": row<DayChange>({
    send: dailyLogs.upsert,
    device: deviceDays.upsertDailyLog,
    things: thingsOfDay,
    total: totalOfDay,
    patch: (cache, update) =>
      changeCachedDay(cache, String(update.date ?? "").slice(0, 10), withUpdate(update)),
    refusal: refusalOfDay,
    refresh: REFRESH.days,
    // Totals of the day, and entries that join its lists: twice, if the first answer got lost.
    renew: {
      read: async (change, options) =>
        totalOfDay(change) || change.activityLog ? readForChange(change, options) : null,
      form: (change, day: DayForChange | null) =>
        formDayUpdate({ ...change, ...day?.counted }, day?.data?.lifestyleMetrics),
    },
  }),

  "nutrition.log": row<NutritionLogRequest, Reply<MealLog>>({
    send: sendMeal,
    device: deviceDays.logNutrition,
    things: () => [],
    patch: showMeal,
    saved: (cache, answer, request, entry) => {
      replaceMeal(cache, request, entry, unwrap(answer));
      showTicksAnew(cache, dayOfMeal(request));
    },
    refusal: "app.searchSheet.logError",
    foodOf: ({ payload }) => payload?.mealName,
    refresh: REFRESH.meals,
    renew: renewAmount,
    createdId: idIn,
    recognise: {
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
    things: ({ id }) => [thing("meal", id)],
    patch: (cache, { id }) => hideMeal(cache, id),
    refusal: "app.day.plannedFoodTakeError",
    refresh: REFRESH.meals,
    deletes: true,
    without: ({ id, newLogs }, log) =>
      id === log ? null : { id, newLogs: newLogs?.filter((one) => one !== log) },
  }),

  "nutrition.logSupplement": row<SupplementIntake, Reply<SupplementLog>>({
    send: nutrition.logSupplement,
    things: (intake) => [`supplement ${intake.supplementId} of ${dayOfIntake(intake)}`],
    patch: (cache, intake, entry) => {
      if (intake.supplementId)
        patchSupplementLogsCache(cache, dayOfIntake(intake), buildOptimisticSupplementLog(intake, entry));
    },
    saved: (cache, answer, intake, { id }) =>
      replaceSupplementLog(cache, dayOfIntake(intake), id, unwrap(answer)),
    refusal: "app.day.vitaminLogError",
    refresh: [["nutrition", "supplement-logs"], ["daily-logs"]],
    createdId: idIn,
    recognise: {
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
    things: thingsOfTicks,
    outdatedBy: ticksToOutdate,
    total: listOfTicks,
    patch: (cache, change) => patchAdherenceCache(cache, dayOfTicks(change), change),
    without: ticksWithout,
    refusal: "app.day.plannedFoodTakeError",
    refresh: [["nutrition", "adherence"]],
    renew: {
      read: (change, options) =>
        nutrition.adherence({ date: dayOfTicks(change), userId: options.owner }, options).catch((error) => {
          // Where the server has no ticks to give, none has to go.
          if (setsTicks(change) || !isRefusal(error)) throw error;
          return null;
        }),
      form: (change, newest: Reply<AdherenceDay>) => {
        const before = unwrap(newest)?.records ?? [];
        const records = withTicks(before, change);
        // Most logs tick nothing off, so there is nothing to say of them.
        if (JSON.stringify(records) === JSON.stringify(before)) return null;
        return { date: dayOfTicks(change), planId: change.planId ?? null, records };
      },
    },
  }),

  "nutrition.upsertProfile": row<ProfileChange>({
    send: nutrition.upsertProfile,
    things: thingsOfProfile,
    // Each request carries other fields along.
    total: () => "profile",
    patch: showProfile,
    refusal: "app.dialog.profile.saveError",
    refresh: [["nutrition", "profile"]],
    renew: { read: (_, options) => nutrition.profile(options), form: formProfile },
  }),

  "workoutLogs.create": row<WorkoutLog, Reply<WorkoutLog>>({
    send: sendWorkout,
    device: deviceDays.createWorkoutLog,
    isReady: hasPlanArrived,
    things: () => [],
    patch: showWorkout,
    saved: (cache, answer, _log, entry) => replaceWorkout(cache, entry, unwrap(answer)),
    refusal: "app.workout.saveError",
    staysWhenRefused: true,
    refresh: REFRESH.workouts,
    createdId: idIn,
    recognise: {
      cached: (client, log, owner) =>
        cachedRecords(client, ["workout-logs", "list", { clientId: log.clientId ?? owner }], asArray),
      read: async (log, options) => {
        const clientId = log.clientId ?? options.owner;
        const start = readMoment(log.workoutDate)?.getTime() ?? 0;
        return readBack(
          async (limit) =>
            asArray(
              await localAwareInQueue(
                () => workoutLogs.list({ clientId, limit }, options),
                () => deviceDays.listWorkoutLogs({ limit }),
              ),
            ),
          (logs) => (readMoment(logs.at(-1)?.workoutDate)?.getTime() ?? 0) < start,
        );
      },
      same: isSameWorkout,
    },
  }),

  "workoutLogs.update": row<WorkoutLogUpdate>({
    send: ({ id, body }, options) => workoutLogs.update(id, body, options),
    device: ({ id, body }) => deviceDays.updateWorkoutLog(id, body),
    things: ({ id, body }) => thingsIn("workout", id, body),
    patch: (cache, { id, body }) => showWorkoutUpdate(cache, id, body),
    refusal: "app.workout.rpe.saveError",
    refresh: REFRESH.workouts,
  }),

  "body.addMeasurement": row<Measurement, Reply<Measurement>>({
    send: bodyRoutes.addMeasurement,
    device: deviceDays.addMeasurement,
    // The newest value of a day counts, and new is what came last.
    things: valuesOfMeasurement,
    isForPhotos: (measurement) => valuesOfMeasurement(measurement).length === 0,
    patch: showMeasurement,
    saved: (cache, answer, _measurement, entry) => replaceMeasurement(cache, entry, unwrap(answer)),
    refusal: refusalOfMeasurement,
    refresh: REFRESH.body,
    createdId: idIn,
    recognise: {
      cached: (client, { clientId }, owner) =>
        cachedRecords(client, ["body", "measurements", { clientId: clientId ?? owner }], asArray),
      read: ({ clientId, date }, options, since) =>
        localAwareInQueue(
          () => {
            const isEnough = reachesTo(storedDay(date) ?? today());
            return checkInsBack({ clientId: clientId ?? options.owner, isEnough, since }, options);
          },
          async () => asArray(await deviceDays.listMeasurements({})),
        ),
      same: isSameMeasurement,
    },
  }),

  "body.updateMeasurement": row<MeasurementUpdate>({
    send: bodyRoutes.updateMeasurement,
    device: deviceDays.updateMeasurement,
    things: ({ id, ...fields }) => thingsIn("measurement", id, fields),
    corrects: withCorrection,
    patch: showMeasurementUpdate,
    refusal: refusalOfMeasurement,
    refresh: REFRESH.body,
  }),

  "body.deleteMeasurement": row<MeasurementDeletion>({
    send: removeMeasurement,
    device: async (deletion) =>
      isJoined(deletion) ? envelope(null) : deviceDays.deleteMeasurement(deletion),
    without: ({ joins: _, ...deletion }, id) => (deletion.id === id ? null : deletion),
    renew: decideOnPhotos,
    things: ({ id }) => [thing("measurement", id)],
    patch: hideMeasurement,
    refusal: "app.progress.measurementDeleteFailed",
    refresh: REFRESH.body,
    deletes: true,
  }),

  "body.uploadPhoto": row<PhotoUpload>({
    send: uploadPhoto,
    device: keepPhotoHere,
    // Where their pictures can't be had, the server's photos tell only their angle. So one goes after the other, or the next
    // could pass for the one before whose answer got lost.
    things: ({ pendingPhotoId, measurementId, angle }) => [
      `photo ${pendingPhotoId}`,
      `${angle} of ${thing("measurement", measurementId)}`,
    ],
    refusal: "app.dialog.photo.uploadFailed",
    refresh: REFRESH.photos,
    createdId: idIn,
    photo: true,
    kept: {
      clear: ({ pendingPhotoId }) => removePendingPhotoBlob(pendingPhotoId),
      keepHere: keepPhotoHere,
    },
    recognise: {
      cached: () => undefined,
      read: (upload, options, since) =>
        localAwareInQueue(
          () => photosLike(upload, options, since),
          async () => [],
        ),
      same: mayBeIt,
      isItself: ({ isIt }: ComparedPhoto) => isIt === true,
    },
  }),

  "body.deletePhoto": row<PhotoDeletion>({
    send: ({ id }, options) => bodyRoutes.deletePhoto({ id }, options),
    things: ({ id }) => [thing("photo", id)],
    // It may have arrived while somebody looked at it.
    patch: hidePhoto,
    refusal: "app.progress.photoDeleteFailed",
    refresh: REFRESH.photos,
    deletes: true,
    photo: true,
  }),

  "consent.save": row<ConsentDecision>({
    send: sendConsent,
    things: () => ["consent"],
    // Each decision is a whole one: an earlier one that arrives late would undo it.
    total: () => "consent",
    refusal: "app.more.companyOffers.saveFailed",
    refresh: [],
  }),
} satisfies Record<OutboxType, object>;

export type SendableType = keyof typeof OUTBOX;
export type OutboxBody<Type extends SendableType> = Parameters<(typeof OUTBOX)[Type]["send"]>[0];
