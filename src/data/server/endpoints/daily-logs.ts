import type { DailyLog } from "@/domain/day/records";
import type { Reply } from "@/domain/replies";
import { body, get, post, query } from "./row";

/** A client's days. */
export const dailyLogs = {
  get: get("/daily-logs", query).answers<Reply<DailyLog>>(),
  upsert: post("/daily-logs", body),
  history: get("/daily-logs/history", query).answers<Reply<DailyLog[]>>(),
};
