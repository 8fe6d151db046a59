import { body, get, post, query } from "./row";

/** A client's days. */
export const dailyLogs = {
  get: get("/daily-logs", query),
  upsert: post("/daily-logs", body),
  history: get("/daily-logs/history", query),
};
