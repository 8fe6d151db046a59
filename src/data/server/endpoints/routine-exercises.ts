import type { Reply } from "@/domain/replies";
import type { SetRow } from "@/domain/training/records";
import { body, delExisting, patch, post } from "./row";

/** The exercise rows of a routine and their planned sets. */
export const routineExercises = {
  update: patch("/routine-exercises/:routineExerciseId", body),
  remove: delExisting("/routine-exercises/:routineExerciseId"),
  addSet: post("/routine-exercises/:routineExerciseId/sets", (set?: object) => set ?? {}).answers<
    Reply<SetRow>
  >(),
  updateSet: patch("/routine-exercises/:routineExerciseId/sets/:setId", body).answers<Reply<SetRow>>(),
  removeSet: delExisting("/routine-exercises/:routineExerciseId/sets/:setId"),
  superset: post("/routine-exercises/superset", body),
};
