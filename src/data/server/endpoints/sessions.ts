import type { Appointment } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import { body, get, post, put, query } from "./row";

/** Appointments between coach and client. */
export const sessions = {
  list: get("/sessions", query).answers<Reply<Appointment[]>>(),
  book: post("/sessions", body),
  get: get("/sessions/:sessionId"),
  reschedule: put("/sessions/:sessionId", body),
  complete: put("/sessions/:sessionId/complete", (outcome?: object) => outcome),
};
