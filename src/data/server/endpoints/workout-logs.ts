import type { Reply } from "@/domain/replies";
import type { WorkoutLog } from "@/domain/training/records";
import { body, del, get, post, put, query } from "./row";

/** Workouts done. */
export const workoutLogs = {
  list: get("/workout-logs", query).answers<Reply<WorkoutLog[]>>(),
  create: post("/workout-logs", body).answers<Reply<WorkoutLog>>(),
  get: get("/workout-logs/:workoutLogId"),
  update: put("/workout-logs/:workoutLogId", body),
  remove: del("/workout-logs/:workoutLogId"),
  complete: post("/workout-logs/:workoutLogId/complete", body),
  posts: get("/workout-logs/posts", query),
};
