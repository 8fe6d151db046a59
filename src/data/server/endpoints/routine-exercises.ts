import { body, del, patch, post } from "./row";

/** The exercise rows of a routine and their planned sets. */
export const routineExercises = {
  update: patch("/routine-exercises/:routineExerciseId", body),
  remove: del("/routine-exercises/:routineExerciseId"),
  addSet: post("/routine-exercises/:routineExerciseId/sets", (set?: object) => set ?? {}),
  updateSet: patch("/routine-exercises/:routineExerciseId/sets/:setId", body),
  removeSet: del("/routine-exercises/:routineExerciseId/sets/:setId"),
  superset: post("/routine-exercises/superset", body),
};
