import { api, type RequestOptions } from "../api";
import { body, del, fields, get, patch, post, put, query, unlessMissing, withIds } from "./row";

/** A company by its id ("/companies/"), and the signed-in owner's own ("/company/"). */
export const companies = {
  get: get("/companies/:companyId"),
  update: put("/companies/:companyId", body),
  remove: del("/companies/:companyId", fields<{ confirmName: string }>()),
  removeClient: <Answer = unknown>(clientId: string, choice: { plans: string }, options?: RequestOptions) =>
    api
      .post<Answer>(withIds("/company/clients/:clientId/remove", [clientId]), choice, options)
      .catch(unlessMissing),
  offers: get("/company/offers", query),
  sendOffer: post("/company/offers", body),
  clients: get("/companies/:companyId/clients", query),
  billing: get("/company/billing"),
  uploadLogo: <Answer = unknown>(form: FormData, options?: RequestOptions) =>
    api.postForm<Answer>("/company/logo", form, options),
  coaches: get("/company/coaches", query),
  createCoach: post("/company/coaches", body),
  getCoach: get("/company/coaches/:coachId"),
  updateCoach: patch("/company/coaches/:coachId", body),
  removeCoach: del("/company/coaches/:coachId"),
  dashboardStats: get("/company/dashboard/stats"),
  notifyClient: post("/company/clients/:clientId/notify", body),
  coachInvites: get("/company/coach-invites"),
};
