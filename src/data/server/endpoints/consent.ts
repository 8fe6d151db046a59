import { body, get, post } from "./row";

/** What the signed-in person allows their data to be used for. */
export const consentRecords = {
  latest: get("/consent"),
  save: post("/consent", body),
};
