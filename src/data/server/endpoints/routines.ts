import type { Reply } from "@/domain/replies";
import type { Routine, SingleRoutine } from "@/domain/training/records";
import { body, delExisting, fields, get, patch, post, put, query } from "./row";

/** Workouts, on their own or as days of a program. Changed with PUT, programs with PATCH. */
export const routines = {
  list: get("/routines", query).answers<Reply<Routine[]>>(),
  create: post("/routines", body).answers<Reply<Routine>>(),
  get: get("/routines/:routineId").answers<Reply<SingleRoutine>>(),
  update: put("/routines/:routineId", body).answers<Reply<Routine>>(),
  remove: delExisting("/routines/:routineId"),
  clone: post("/routines/:routineId/clone", body).answers<Reply<Routine>>(),
  generateProgram: post("/routines/generate", body),
  addExercise: post("/routines/:routineId/exercises", body),
  replaceExercises: put("/routines/:routineId/exercises", fields<{ exercises: unknown[] }>()).answers<
    Reply<Routine>
  >(),
  assign: post("/routines/assign", body),
  addExercises: post("/routines/:routineId/exercises/bulk", body),
  reorderExercises: patch("/routines/:routineId/exercises/order", (routineExerciseIds: string[]) => ({
    routineExerciseIds,
  })),
};
