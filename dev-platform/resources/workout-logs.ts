import { randomUUID } from "node:crypto";
import { z } from "zod";
import { buildMusculatureStatus } from "@/domain/day/muscle-groups";
import type { WorkoutLog } from "@/domain/training/records";
import { musclesWorkedIn } from "@/domain/training/session-muscles";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, queryOf, type Request, wrapped } from "../app";
import { count, numeric, text } from "../shapes";
import { type StoredWorkout, shownWorkout, workoutsOf, workoutTable } from "../workouts";

const setSchema = z.looseObject({
  reps: numeric.optional(),
  weight: numeric.optional(),
  completed: z.boolean().optional(),
});

const logSchema = z.looseObject({
  clientId: text.optional(),
  routineId: z.string().nullable().optional(),
  workoutDate: z.iso.datetime({ offset: true }).optional(),
  isCompleted: z.boolean().optional(),
  duration: numeric.optional(),
  rating: z.number().min(1).max(10).nullable().optional(),
  notes: z.string().nullable().optional(),
  exercises: z
    .array(
      z.looseObject({ exerciseId: z.string().nullable().optional(), setData: z.array(setSchema).optional() }),
    )
    .optional(),
});

export function registerWorkoutLogs({ api, store }: Platform): void {
  const workouts = workoutTable(store);
  const { readingOf, subjectOf } = createAccess({ store });

  const own = (c: Request, id: string): StoredWorkout => {
    const log = found(workouts.get(id), "Workout log");
    subjectOf(c, log.clientId);
    return log;
  };
  const save = (log: StoredWorkout, changes: WorkoutLog) => {
    const { id, clientId, createdAt } = log;
    const workoutDate = changes.workoutDate ?? log.workoutDate;
    const updatedAt = new Date().toISOString();
    return shownWorkout(
      store,
      workouts.put({ ...log, ...changes, id, clientId, createdAt, workoutDate, updatedAt }),
    );
  };

  api.get("/workout-logs", (c) => {
    const { clientId, limit, take } = queryOf(
      c,
      z.object({ clientId: text.optional(), limit: count.optional(), take: count.optional() }),
    );
    return c.json(wrapped(workoutsOf(...readingOf(c, clientId)).slice(0, limit || take || 100)));
  });

  // What people share of their workouts; nobody does so yet.
  api.get("/workout-logs/posts", (c) => {
    subjectOf(c);
    return c.json(wrapped([]));
  });

  api.post("/workout-logs", async (c) => {
    const body = (await bodyOf(c, logSchema)) as WorkoutLog;
    const createdAt = new Date().toISOString();
    const log = {
      ...body,
      id: randomUUID(),
      clientId: subjectOf(c, body.clientId),
      workoutDate: body.workoutDate ?? createdAt,
      createdAt,
    };
    return c.json(wrapped(shownWorkout(store, workouts.put(log))), 201);
  });

  api.get("/workout-logs/:id", (c) => {
    const log = found(workouts.get(c.req.param("id")), "Workout log");
    const [seen] = readingOf(c, log.clientId);
    return c.json(wrapped(shownWorkout(seen, found(workoutTable(seen).get(log.id), "Workout log"))));
  });

  api.put("/workout-logs/:id", async (c) => {
    const log = own(c, c.req.param("id"));
    return c.json(wrapped(save(log, (await bodyOf(c, logSchema)) as WorkoutLog)));
  });

  api.post("/workout-logs/:id/complete", async (c) => {
    const log = own(c, c.req.param("id"));
    const body = (await bodyOf(c, logSchema.optional())) as WorkoutLog | undefined;
    return c.json(wrapped(save(log, { ...body, isCompleted: true, completedAt: new Date().toISOString() })));
  });

  api.delete("/workout-logs/:id", (c) => {
    const { id } = own(c, c.req.param("id"));
    workouts.remove(id);
    return c.json(wrapped({ id }));
  });

  api.get("/musculature/status", (c) => {
    const { clientId } = queryOf(c, z.object({ clientId: text.optional() }));
    const done = workoutsOf(...readingOf(c, clientId)).filter(({ isCompleted }) => isCompleted);
    const trained = done.map(({ workoutDate, exercises }) => ({
      workoutDate,
      exercises: musclesWorkedIn(exercises),
    }));
    return c.json(buildMusculatureStatus(trained));
  });
}
