import { z } from "zod";
import { mergeDay } from "@/domain/day/merge-days";
import type { DailyLog, Measurement } from "@/domain/day/records";
import type { HealthDay } from "@/domain/health/records";
import type { Program, Routine, WorkoutLog } from "@/domain/training/records";
import { bodyOf, type Platform, refuse, signedIn, wrapped } from "../app";
import { daysOf, dayTable, dayToWrite } from "../days";
import { healthConnections, healthDayTable, saveHealthDays } from "../health";
import { createMedia } from "../media";
import { peopleOf } from "../people";
import { newRoutine, programsOf, routinesOf, type StoredRow } from "../training";
import { workoutsOf, workoutTable } from "../workouts";
import { measurementsOf, measurementTable, photoTable } from "./measurements";

type Stored<T> = T & { id: string };

interface DeviceRecords {
  dailyLog: DailyLog[];
  workoutLog: Stored<WorkoutLog>[];
  measurement: Stored<Measurement>[];
  program: Stored<Program>[];
  routine: Stored<Routine>[];
  /** Days, and one record of the connection. */
  health: (HealthDay & { provider?: string })[];
}

const withId = z.array(z.looseObject({ id: z.string() })).default([]);

const modeSchema = z.discriminatedUnion("mode", [
  z.object({
    mode: z.literal("server"),
    payload: z
      .object({
        version: z.literal(1),
        collections: z.object({
          dailyLog: z.array(z.looseObject({ logDate: z.string() })).default([]),
          workoutLog: withId,
          measurement: withId,
          program: withId,
          routine: withId,
          health: z.array(z.looseObject({})).default([]),
        }),
      })
      .optional(),
  }),
  z.object({ mode: z.literal("local") }),
]);

export function registerStorageMode({ api, store }: Platform): void {
  const people = peopleOf(store);
  const media = createMedia(store);

  /**
   * Deletes the copies that a move to the phone has left here: they are stale, and would bring back deleted meals. The
   * coach's notes stay, since they were never on the phone.
   */
  function deleteStaleCopies(userId: string): void {
    for (const day of daysOf(store, userId)) {
      if (day.trainerNote) dayTable(store).put({ ...day, lifestyleMetrics: null, mealLogs: [] });
      else dayTable(store).remove(day.id);
    }
    for (const { id, photos = [] } of measurementsOf(store, userId)) {
      for (const { url } of photos ?? []) media.forget(url);
      photoTable(store).removeWhere(({ measurementId }) => measurementId === id);
      measurementTable(store).remove(id);
    }
    workoutTable(store).removeWhere(({ clientId }) => clientId === userId);
    healthDayTable(store).removeWhere((day) => day.userId === userId);
    healthConnections(store).remove(userId);
  }

  function storeDay(userId: string, sent: DailyLog): void {
    const day = mergeDay(dayToWrite(store, userId, (sent.logDate ?? "").slice(0, 10)), sent);
    const mealLogs = (day.mealLogs ?? []).map((meal) => ({ ...meal, id: meal.id ?? "", local: undefined }));
    // Not the time of arrival: the values may have been entered on the phone before.
    const updatedAt = [day.updatedAt ?? "", sent.updatedAt ?? ""].sort().at(-1) || undefined;
    dayTable(store).put({ ...day, mealLogs, updatedAt });
  }

  /** Refuses records whose id belongs to another account. */
  function refuseOthers(userId: string, { workoutLog, measurement }: DeviceRecords): void {
    const stored = [
      ...workoutLog.map(({ id }) => workoutTable(store).get(id)),
      ...measurement.map(({ id }) => measurementTable(store).get(id)),
    ];
    if (stored.some((record) => record && record.clientId !== userId))
      refuse(403, "This record belongs to another account", "FORBIDDEN");
  }

  /** Stores the phone's records by id or day, so that a retry is idempotent. */
  function storeAll(userId: string, records: DeviceRecords): void {
    const time = new Date().toISOString();
    for (const day of records.dailyLog) storeDay(userId, day);
    for (const log of records.workoutLog) {
      const workoutDate = log.workoutDate ?? log.date ?? time;
      workoutTable(store).put({
        ...log,
        local: undefined,
        clientId: userId,
        workoutDate,
        createdAt: log.createdAt ?? time,
      });
    }
    for (const record of records.measurement) {
      const date = (record.date ?? time).slice(0, 10);
      measurementTable(store).put({
        ...record,
        local: undefined,
        clientId: userId,
        date,
        createdAt: record.createdAt ?? time,
      });
    }
    for (const { routines: _routines, ...program } of records.program) {
      if (!programsOf(store).get(program.id))
        programsOf(store).put({
          ...program,
          local: undefined,
          createdById: userId,
          createdAt: time,
          updatedAt: time,
        });
    }
    for (const routine of records.routine) {
      const exercises = (routine.exercises ?? []) as StoredRow[];
      if (!routinesOf(store).get(routine.id))
        routinesOf(store).put(newRoutine({ ...routine, local: undefined, exercises, createdById: userId }));
    }
    const healthDays = records.health.flatMap((day) => (day.date ? { ...day, date: day.date } : []));
    if (records.health.length > 0) saveHealthDays(store, userId, healthDays);
  }

  /** A person's data for import on the phone, which fetches the programs separately. */
  function exportOf(userId: string) {
    const measurements = measurementsOf(store, userId);
    const connection = healthConnections(store).get(userId);
    const healthDays = healthDayTable(store).filter((day) => day.userId === userId);
    return {
      version: 1,
      exportedAt: new Date().toISOString(),
      collections: {
        dailyLog: daysOf(store, userId),
        workoutLog: workoutsOf(store, userId),
        measurement: measurements.map(({ photos: _photos, ...measurement }) => measurement),
        health: [
          ...healthDays.map(({ id: _id, userId: _userId, ...day }) => day),
          ...(connection ? [{ ...connection, id: undefined, provider: "apple_health" }] : []),
        ],
      },
      photos: measurements.flatMap(({ id: measurementId, photos }) =>
        (photos ?? []).map(({ url, angle, uploadedAt: createdAt }) => ({
          url,
          angle,
          createdAt,
          measurementId,
        })),
      ),
    };
  }

  api.patch("/users/me/storage-mode", async (c) => {
    const userId = signedIn(c);
    const body = await bodyOf(c, modeSchema);
    const person = people.get(userId);
    if (person?.role !== "client") refuse(403, "Only clients choose where their data live", "FORBIDDEN");
    if (body.mode === "local" && person?.coachId) {
      refuse(409, "The data of a coached client stay on the server", "STORAGE_CHOICE_UNAVAILABLE");
    }
    if (body.mode === "server" && body.payload) {
      refuseOthers(userId, body.payload.collections as DeviceRecords);
      // Only at the first request: later ones add what was logged while it was in flight.
      if (person?.dataStorageMode === "local") deleteStaleCopies(userId);
      storeAll(userId, body.payload.collections as DeviceRecords);
    }
    people.update(userId, {
      dataStorageMode: body.mode,
      ...(body.mode === "server" && { mustMoveToServer: false }),
    });
    return c.json(
      wrapped({ dataStorageMode: body.mode, ...(body.mode === "local" && { payload: exportOf(userId) }) }),
    );
  });
}
