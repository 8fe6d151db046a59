import type { Reply } from "@/domain/replies";
import type { ReceivedFeedback } from "@/domain/staff/console-reports";
import { body, del, get, post, query } from "./row";

/** What users report about the app. */
export const feedback = {
  submit: post("/feedback", body, { long: true }),
  list: get("/feedback", query).answers<Reply<{ reports?: ReceivedFeedback[]; unfiltered?: number }>>(),
  resolve: del("/feedback?id=:id"),
};
