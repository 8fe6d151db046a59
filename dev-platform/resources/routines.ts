import { z } from "zod";
import { defaultSetRows } from "@/domain/training/planned-sets";
import { createAccess } from "../access";
import { bodyOf, type Platform, queryOf, refuse, signedIn, wrapped } from "../app";
import { notify } from "../notify";
import { count, numeric, text } from "../shapes";
import { createTraining, newRoutine, newRow, newSet, routineSchema, rowSchema } from "../training";

const listSchema = z.object({
  createdById: text.optional(),
  assignedToId: text.optional(),
  isTemplate: z.string().optional(),
  limit: count.optional(),
  take: count.optional(),
  skip: count.optional(),
});

const bulkSchema = z.object({
  exerciseIds: z.array(text).min(1),
  setCount: count.optional(),
  dayOfWeek: numeric.optional(),
});

export function registerRoutines({ api, store, accounts }: Platform): void {
  const training = createTraining({ store, accounts });
  const { routines, showRoutine } = training;
  const { looksAfter } = createAccess({ store });

  api.get("/routines", (c) => {
    const me = signedIn(c);
    const { createdById, assignedToId, isTemplate, limit, take, skip = 0 } = queryOf(c, listSchema);
    const list = routines
      .filter((routine) => training.canReadRoutine(me, routine))
      .filter((routine) => !createdById || routine.createdById === createdById)
      .filter((routine) => !assignedToId || routine.assignedToId === assignedToId)
      .filter(
        (routine) => isTemplate === undefined || Boolean(routine.isTemplate) === (isTemplate === "true"),
      )
      .sort((a, b) => b.createdAt.localeCompare(a.createdAt))
      .slice(skip, skip + (limit || take || 100));
    return c.json(list.map(showRoutine));
  });

  api.post("/routines", async (c) => {
    const me = signedIn(c);
    const { exercises, ...body } = await bodyOf(
      c,
      routineSchema.extend({ exercises: z.array(rowSchema).optional() }),
    );
    const routine = newRoutine({ ...body, createdById: me, exercises: (exercises ?? []).map(newRow) });
    return c.json(wrapped(showRoutine(routines.put(routine))), 201);
  });

  api.post("/routines/assign", async (c) => {
    const me = signedIn(c);
    const body = await bodyOf(
      c,
      z.object({ sourceRoutineId: text, targetClientId: text, routineName: text.optional() }),
    );
    if (!looksAfter(me, body.targetClientId)) refuse(403, "This person is not your client", "FORBIDDEN");
    const source = training.routineToRead(me, body.sourceRoutineId);
    const copy = training.copyRoutine(source, {
      name: body.routineName ?? source.name,
      createdById: me,
      assignedToId: body.targetClientId,
      programId: null,
      orderInProgram: null,
      isTemplate: false,
    });
    notify(store, body.targetClientId, {
      type: "workout_assigned",
      title: "New workout",
      body: "Your coach has a workout for you.",
    });
    return c.json(wrapped(showRoutine(copy)), 201);
  });

  api.get("/routines/:id", (c) =>
    c.json(wrapped(showRoutine(training.routineToRead(signedIn(c), c.req.param("id"))))),
  );

  api.put("/routines/:id", async (c) => {
    const { id } = training.routineToEdit(signedIn(c), c.req.param("id"));
    return c.json(wrapped(showRoutine(training.saveRoutine(id, await bodyOf(c, routineSchema.partial())))));
  });

  api.delete("/routines/:id", (c) => {
    const { id } = training.routineToEdit(signedIn(c), c.req.param("id"));
    routines.remove(id);
    return c.json(wrapped({ id }));
  });

  // A copy stays in its program, as the last day.
  api.post("/routines/:id/clone", async (c) => {
    const me = signedIn(c);
    const source = training.routineToRead(me, c.req.param("id"));
    const { name } = await bodyOf(c, z.object({ name: text.optional() }));
    const place = source.programId ? training.nextPlace(source.programId) : null;
    const copy = training.copyRoutine(source, {
      name: name ?? source.name,
      createdById: me,
      orderInProgram: place,
    });
    return c.json(wrapped(showRoutine(copy)), 201);
  });

  api.put("/routines/:id/exercises", async (c) => {
    const routine = training.routineToEdit(signedIn(c), c.req.param("id"));
    const { exercises } = await bodyOf(c, z.object({ exercises: z.array(rowSchema) }));
    return c.json(wrapped(showRoutine(training.saveRows(routine, exercises.map(newRow)))));
  });

  api.post("/routines/:id/exercises/bulk", async (c) => {
    const routine = training.routineToEdit(signedIn(c), c.req.param("id"));
    const { exerciseIds, setCount, dayOfWeek = null } = await bodyOf(c, bulkSchema);
    const last = Math.max(-1, ...routine.exercises.map(({ order }) => Number(order)));
    const sets = defaultSetRows(setCount || undefined);
    const added = exerciseIds.map((exerciseId, index) => ({
      ...newRow({ exerciseId, dayOfWeek, sets: sets.length }, last + 1 + index),
      setRows: sets.map((set, place) => newSet({ ...set, reps: set.reps ?? null }, place)),
    }));
    const saved = showRoutine(training.saveRows(routine, [...routine.exercises, ...added]));
    return c.json(wrapped(saved.exercises.slice(-added.length)), 201);
  });

  api.patch("/routines/:id/exercises/order", async (c) => {
    const routine = training.routineToEdit(signedIn(c), c.req.param("id"));
    const { routineExerciseIds } = await bodyOf(c, z.object({ routineExerciseIds: z.array(text) }));
    const rows = routine.exercises.map((row) => {
      const place = routineExerciseIds.indexOf(row.id);
      return place < 0 ? row : { ...row, order: place };
    });
    return c.json(wrapped(showRoutine(training.saveRows(routine, rows))));
  });
}
