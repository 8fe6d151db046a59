import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { Exercise, Program, Routine, RoutineExercise, SetRow } from "@/domain/training/records";
import { createAccess } from "./access";
import { found, type Platform, refuse } from "./app";
import { peopleOf } from "./people";
import { type FieldsOf, localizedText, numeric, text } from "./shapes";
import type { Store } from "./store";

export type LibraryExercise = Exercise & { id: string };
export type StoredSet = SetRow & { id: string; setNumber: number };
export type StoredRow = Omit<RoutineExercise, "setRows"> & {
  id: string;
  exerciseId: string;
  setRows: StoredSet[];
};
export type StoredRoutine = Omit<Routine, "exercises"> & {
  id: string;
  createdById: string;
  createdAt: string;
  updatedAt: string;
  exercises: StoredRow[];
};
export type StoredProgram = Omit<Program, "routines"> & {
  id: string;
  createdById: string;
  createdAt: string;
  updatedAt: string;
};

const setSchema = z.object({
  setNumber: z.number().int().optional(),
  weight: numeric.optional(),
  reps: numeric.or(z.string()).optional(),
  rir: z.string().nullable().optional(),
} satisfies FieldsOf<SetRow>);

/** One row of the list that replaces a routine's exercises. */
export const rowSchema = z.object({
  exerciseId: text,
  sets: numeric.optional(),
  reps: z.union([numeric, z.string(), z.array(numeric), z.object({ min: numeric, max: numeric })]).optional(),
  duration: numeric.optional(),
  restSeconds: numeric.optional(),
  notes: z
    .union([z.string(), z.record(z.string(), z.unknown())])
    .nullable()
    .optional(),
  order: numeric.optional(),
  dayOfWeek: numeric.optional(),
  supersetGroupId: z.string().nullable().optional(),
  setRows: z.array(setSchema).nullable().optional(),
} satisfies FieldsOf<RoutineExercise, "exercise" | "bodyPart">);

export const routineSchema = z.object({
  name: localizedText,
  description: z.string().nullable().optional(),
  coverImage: z.string().nullable().optional(),
  durationWeeks: numeric.optional(),
  daysPerWeek: numeric.optional(),
  sessionNames: z
    .union([z.array(z.string()), z.record(z.string(), z.string())])
    .nullable()
    .optional(),
  isTemplate: z.boolean().optional(),
  assignedToId: z.string().nullable().optional(),
} satisfies FieldsOf<
  Routine,
  | "programId"
  | "program"
  | "orderInProgram"
  | "origin"
  | "exercises"
  | "_count"
  | "exerciseCount"
  | "setsCount"
  | "version"
>);

const now = () => new Date().toISOString();

/** The part of an exercise that rows and workouts embed. */
export const exerciseSummary = (exercise: LibraryExercise | undefined): Exercise | null => {
  if (!exercise) return null;
  const { instructions: _instructions, description: _description, ...summary } = exercise;
  return summary;
};

export const exercisesOf = (store: Store) => store.table<LibraryExercise>("exercises");
export const favoriteExercisesOf = (store: Store) =>
  store.table<{ id: string; userId: string; exerciseId: string }>("favoriteExercises");
export const routinesOf = (store: Store) => store.table<StoredRoutine>("routines");
export const programsOf = (store: Store) => store.table<StoredProgram>("programs");

export const newSet = (set: z.output<typeof setSchema>, index: number): StoredSet => ({
  weight: null,
  reps: null,
  rir: null,
  ...(set as SetRow),
  id: randomUUID(),
  setNumber: set.setNumber ?? index + 1,
});

export const newRow = (row: z.output<typeof rowSchema>, index: number): StoredRow => ({
  reps: null,
  duration: null,
  restSeconds: null,
  notes: null,
  dayOfWeek: null,
  supersetGroupId: null,
  ...(row as RoutineExercise),
  id: randomUUID(),
  exerciseId: row.exerciseId,
  sets: row.sets ?? (row.setRows?.length || 3),
  order: row.order ?? index,
  setRows: (row.setRows ?? []).map(newSet),
});

export const newRoutine = (
  fields: Partial<StoredRoutine> & Pick<StoredRoutine, "createdById">,
): StoredRoutine => {
  const time = now();
  return {
    programId: null,
    orderInProgram: null,
    description: null,
    coverImage: null,
    isTemplate: false,
    assignedToId: null,
    exercises: [],
    version: 0,
    createdAt: time,
    updatedAt: time,
    ...fields,
    id: fields.id ?? randomUUID(),
  };
};

/** What programs, routines and their rows share: reading, rights, copies. */
export function createTraining({ store, accounts }: Pick<Platform, "store" | "accounts">) {
  const people = peopleOf(store);
  const exercises = exercisesOf(store);
  const routines = routinesOf(store);
  const programs = programsOf(store);
  const { looksAfter } = createAccess({ store });

  const daysOf = (programId: string) =>
    routines
      .filter((routine) => routine.programId === programId)
      .sort((a, b) => Number(a.orderInProgram) - Number(b.orderInProgram));

  const concerns = (me: string, owners: (string | null | undefined)[]) =>
    owners.some((owner) => owner && (owner === me || looksAfter(me, owner)));

  const canEditProgram = (me: string, program: StoredProgram) =>
    concerns(me, [program.createdById]) ||
    daysOf(program.id).some(({ assignedToId }) => assignedToId && looksAfter(me, assignedToId));

  const canReadProgram = (me: string, program: StoredProgram) =>
    canEditProgram(me, program) ||
    daysOf(program.id).some(({ assignedToId }) => assignedToId === me) ||
    (program.visibility === "public" && program.status === "published");

  const canReadRoutine = (me: string, { createdById, assignedToId, programId }: StoredRoutine) => {
    const program = programId ? programs.get(programId) : undefined;
    return (
      concerns(me, [createdById, assignedToId]) || (program !== undefined && canReadProgram(me, program))
    );
  };

  const editable = <T extends StoredProgram | StoredRoutine>(me: string, record: T, mayEdit: boolean): T =>
    mayEdit || people.get(me)?.role === "superadmin"
      ? record
      : refuse(403, "Only whoever made this plan can change it", "FORBIDDEN");

  const showRoutine = (routine: StoredRoutine) => ({
    ...routine,
    exercises: routine.exercises
      .map((row) => ({ ...row, exercise: exerciseSummary(exercises.getWithDeleted(row.exerciseId)) }))
      .sort((a, b) => Number(a.order) - Number(b.order)),
    _count: { exercises: routine.exercises.length },
  });

  return {
    exercises,
    routines,
    programs,
    daysOf,
    canReadProgram,
    canReadRoutine,
    showRoutine,

    programToRead: (me: string, id: string) => {
      const program = programs.get(id);
      return found(program && canReadProgram(me, program) ? program : null, "Program");
    },
    programToEdit: (me: string, id: string) => {
      const program = found(programs.get(id), "Program");
      return editable(me, program, canEditProgram(me, program));
    },
    routineToRead: (me: string, id: string) => {
      const routine = routines.get(id);
      return found(routine && canReadRoutine(me, routine) ? routine : null, "Routine");
    },
    routineToEdit: (me: string, id: string) => {
      const routine = found(routines.get(id), "Routine");
      return editable(
        me,
        routine,
        concerns(me, [routine.createdById]) || looksAfter(me, routine.assignedToId ?? ""),
      );
    },

    /** A plan that a client has created can be deleted only by that client, or by a superadmin. */
    refuseIfClientsOwn: (me: string, createdById: string) => {
      if (
        createdById !== me &&
        people.get(createdById)?.role === "client" &&
        people.get(me)?.role !== "superadmin"
      ) {
        refuse(403, "Only the client can delete a plan of their own", "PLAN_OWNED_BY_CLIENT");
      }
    },

    /** A program as a list shows it: of its days only their number. */
    showProgram: (me: string, program: StoredProgram) => ({
      ...program,
      createdBy: { id: program.createdById, name: accounts.get(program.createdById)?.name ?? "" },
      canEdit: canEditProgram(me, program),
      _count: { routines: daysOf(program.id).length },
    }),

    /** The `orderInProgram` of a day that is added at the end. */
    nextPlace: (programId: string) =>
      Math.max(-1, ...daysOf(programId).map(({ orderInProgram }) => Number(orderInProgram))) + 1,

    saveRoutine: (id: string, fields: Partial<StoredRoutine>) =>
      found(routines.update(id, { ...fields, updatedAt: now() }), "Routine"),

    saveRows: ({ id, version }: StoredRoutine, rows: StoredRow[]) =>
      found(
        routines.update(id, { exercises: rows, version: (version ?? 0) + 1, updatedAt: now() }),
        "Routine",
      ),

    copyRoutine: (
      source: StoredRoutine,
      fields: Partial<StoredRoutine> & Pick<StoredRoutine, "createdById">,
    ) => {
      const { id: _id, createdAt: _createdAt, updatedAt: _updatedAt, version: _version, ...content } = source;
      const rows = content.exercises.map((row) => ({
        ...row,
        id: randomUUID(),
        setRows: row.setRows.map((set) => ({ ...set, id: randomUUID() })),
      }));
      return routines.put(newRoutine({ ...content, exercises: rows, ...fields }));
    },
  };
}
