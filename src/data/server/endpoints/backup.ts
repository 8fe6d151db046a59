import { body, del, get, post } from "./row";

/** The encrypted backup on the server. */
export const backup = {
  get: get("/backup", undefined, { long: true }),
  save: post("/backup", body, { long: true }),
  remove: del("/backup"),
};
