import { body, del, get, post, query } from "./row";

/** What users report about the app. */
export const feedback = {
  submit: post("/feedback", body, { long: true }),
  list: get("/feedback", query),
  resolve: del("/feedback?id=:id"),
};
