import { body, get, post } from "./row";

/** Invitation links. */
export const invites = {
  getCoach: get("/invites/coach/:slug"),
  registerCoach: post("/invites/coach/:slug/register", body),
  getCompany: get("/invites/company/:token"),
  acceptCompany: post("/invites/company/:token/accept", body),
  getClub: get("/invites/club/:slug"),
  registerClubCoach: post("/invites/club/:slug/register", body),
};
