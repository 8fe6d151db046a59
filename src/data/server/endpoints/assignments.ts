// Ready for use: no screen needs it yet.

import { body, get, post, query } from "./row";

/** Plans given to clients. */
export const assignments = {
  list: get("/assignments", query),
  create: post("/assignments", body),
};
