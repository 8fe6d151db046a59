import { randomUUID } from "node:crypto";
import { z } from "zod";
import { nextSetRow, renumberSets, setRowsOrLegacy, withNote } from "@/domain/training/planned-sets";
import { bodyOf, found, type Platform, type Request, refuse, signedIn, wrapped } from "../app";
import { numeric, text } from "../shapes";
import { createTraining, newSet, type StoredRoutine, type StoredRow, type StoredSet } from "../training";

const rowChanges = z.object({
  note: z.string().nullable().optional(),
  restSeconds: numeric.optional(),
  order: numeric.optional(),
  dayOfWeek: numeric.optional(),
  exerciseId: text.optional(),
});

const setChanges = z.object({
  weight: numeric.optional(),
  reps: numeric.or(z.string()).optional(),
  rir: z.string().nullable().optional(),
});

const supersetSchema = z.object({
  routineExerciseIds: z.array(text).min(1, "A superset needs at least one exercise row"),
  ungroup: z.boolean().optional(),
  groupId: text.nullable().optional(),
});

export function registerRoutineExercises({ api, store, accounts }: Platform): void {
  const training = createTraining({ store, accounts });

  const routineWith = (rowId: string) =>
    training.routines.find(({ exercises }) => exercises.some(({ id }) => id === rowId));

  /** The row that the path names, and how to save it. */
  const rowOf = (c: Request, id: string) => {
    const routine = training.routineToEdit(signedIn(c), found(routineWith(id), "Exercise row").id);
    const row = found(
      routine.exercises.find((one) => one.id === id),
      "Exercise row",
    );
    const save = (fields: Partial<StoredRow>) => {
      const changed = { ...row, ...fields };
      training.saveRows(
        routine,
        routine.exercises.map((one) => (one === row ? changed : one)),
      );
      return { ...changed, exercise: training.exercises.getWithDeleted(changed.exerciseId) ?? null };
    };
    return { routine, row, save };
  };

  api.post("/routine-exercises/superset", async (c) => {
    const { routineExerciseIds: ids, ungroup, groupId } = await bodyOf(c, supersetSchema);
    const touched = new Set<StoredRoutine | undefined>(ids.map(routineWith));
    const [routine] = touched;
    if (!routine || touched.has(undefined))
      return refuse(404, "One or more exercise rows not found", "NOT_FOUND");
    if (touched.size > 1) refuse(400, "A superset cannot span two routines", "INVALID_SUPERSET");
    if (!ungroup && !groupId && ids.length < 2)
      refuse(400, "A superset needs at least two exercises", "INVALID_SUPERSET");
    training.routineToEdit(signedIn(c), routine.id);
    const supersetGroupId = ungroup ? null : (groupId ?? randomUUID());
    training.saveRows(
      routine,
      routine.exercises.map((row) => (ids.includes(row.id) ? { ...row, supersetGroupId } : row)),
    );
    return c.json(wrapped({ supersetGroupId }));
  });

  api.patch("/routine-exercises/:id", async (c) => {
    const { note, ...changes } = await bodyOf(c, rowChanges);
    const { row, save } = rowOf(c, c.req.param("id"));
    return c.json(
      wrapped(save({ ...changes, ...(note !== undefined && { notes: withNote(row.notes, note) }) })),
    );
  });

  api.delete("/routine-exercises/:id", (c) => {
    const { routine, row } = rowOf(c, c.req.param("id"));
    training.saveRows(
      routine,
      routine.exercises.filter((one) => one !== row),
    );
    return c.json(wrapped(null));
  });

  // A row saved along with its routine has only planned sets: these are stored first.
  api.post("/routine-exercises/:id/sets", async (c) => {
    const body = await bodyOf(c, setChanges);
    const { row, save } = rowOf(c, c.req.param("id"));
    const present = setRowsOrLegacy(row).map((set, index): StoredSet => {
      const id = row.setRows.some((stored) => stored.id === set.id) && set.id ? set.id : randomUUID();
      return { ...set, id, setNumber: index + 1 };
    });
    const next = nextSetRow(present, body as Partial<StoredSet>);
    const added = newSet(next as z.output<typeof setChanges>, present.length);
    save({ sets: present.length + 1, setRows: [...present, added] });
    return c.json(wrapped(added), 201);
  });

  const setOf = (row: StoredRow, id: string) =>
    found(
      row.setRows.find((set) => set.id === id),
      "Set",
    );

  api.patch("/routine-exercises/:id/sets/:setId", async (c) => {
    const body = (await bodyOf(c, setChanges)) as Partial<StoredSet>;
    const { row, save } = rowOf(c, c.req.param("id"));
    const set = setOf(row, c.req.param("setId"));
    const changed = { ...set, ...body };
    save({ setRows: row.setRows.map((one) => (one === set ? changed : one)) });
    return c.json(wrapped(changed));
  });

  api.delete("/routine-exercises/:id/sets/:setId", (c) => {
    const { row, save } = rowOf(c, c.req.param("id"));
    const set = setOf(row, c.req.param("setId"));
    const left = renumberSets(row.setRows.filter((one) => one !== set));
    save({ setRows: left, sets: Math.max(1, left.length) });
    return c.json(wrapped({ remaining: left.length }));
  });
}
