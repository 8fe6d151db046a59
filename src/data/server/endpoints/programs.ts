import { body, delExisting, get, patch, post, query } from "./row";

/** Training programs. Changed with PATCH, routines with PUT. */
export const programs = {
  list: get("/programs", query),
  create: post("/programs", body),
  get: get("/programs/:programId"),
  update: patch("/programs/:programId", body),
  remove: delExisting("/programs/:programId"),
  assign: post("/programs/:programId/assign", body),
  addRoutine: post("/programs/:programId/routines", body),
  reorderRoutines: patch("/programs/:programId/routines", (routineIds: string[]) => ({ routineIds })),
  detachRoutine: delExisting("/programs/:programId/routines?routineId=:routineId"),
};
