import { body, delExisting, fields, get, patch, post, put, query } from "./row";

/** Workouts, on their own or as days of a program. Changed with PUT, programs with PATCH. */
export const routines = {
  list: get("/routines", query),
  create: post("/routines", body),
  get: get("/routines/:routineId"),
  update: put("/routines/:routineId", body),
  remove: delExisting("/routines/:routineId"),
  clone: post("/routines/:routineId/clone", body),
  generateProgram: post("/routines/generate", body),
  addExercise: post("/routines/:routineId/exercises", body),
  replaceExercises: put("/routines/:routineId/exercises", fields<{ exercises: unknown[] }>()),
  assign: post("/routines/assign", body),
  addExercises: post("/routines/:routineId/exercises/bulk", body),
  reorderExercises: patch("/routines/:routineId/exercises/order", (routineExerciseIds: string[]) => ({
    routineExerciseIds,
  })),
};
