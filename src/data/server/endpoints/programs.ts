import type { Reply } from "@/domain/replies";
import type { Program, Routine } from "@/domain/training/records";
import { body, delExisting, get, patch, post, query } from "./row";

/** Training programs. Changed with PATCH, routines with PUT. */
export const programs = {
  list: get("/programs", query).answers<Reply<Program[]>>(),
  create: post("/programs", body).answers<Reply<Program>>(),
  get: get("/programs/:programId").answers<Reply<Program>>(),
  update: patch("/programs/:programId", body).answers<Reply<Program>>(),
  remove: delExisting("/programs/:programId"),
  assign: post("/programs/:programId/assign", body).answers<Reply<{ programId?: string }>>(),
  addRoutine: post("/programs/:programId/routines", body).answers<Reply<Routine>>(),
  reorderRoutines: patch("/programs/:programId/routines", (routineIds: string[]) => ({ routineIds })),
  detachRoutine: delExisting("/programs/:programId/routines?routineId=:routineId"),
};
