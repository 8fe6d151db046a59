import type { Listed } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import type {
  Company,
  CompanyClient,
  CompanyCoach,
  CompanyDashboardStats,
  InviteLink,
  OfferAudience,
} from "@/domain/staff/records";
import { api, type RequestOptions } from "../api";
import { body, del, fields, get, ignoreNotFound, patch, post, put, query, withIds } from "./row";

/** A company by its id ("/companies/"), and the signed-in owner's own ("/company/"). */
export const companies = {
  get: get("/companies/:companyId"),
  update: put("/companies/:companyId", body),
  remove: del("/companies/:companyId", fields<{ confirmName: string }>()),
  removeClient: (clientId: string, choice: { plans: string }, options?: RequestOptions) =>
    api.post(withIds("/company/clients/:clientId/remove", [clientId]), choice, options).catch(ignoreNotFound),
  offers: get("/company/offers", query).answers<Reply<OfferAudience>>(),
  sendOffer: post("/company/offers", body).answers<Reply<{ sent?: number | null }>>(),
  clients: get("/companies/:companyId/clients", query).answers<Listed<CompanyClient>>(),
  billing: get("/company/billing").answers<Reply<Company>>(),
  uploadLogo: (form: FormData, options?: RequestOptions) =>
    api.postForm<Reply<{ logoUrl?: string }>>("/company/logo", form, options),
  coaches: get("/company/coaches", query).answers<Listed<CompanyCoach>>(),
  createCoach: post("/company/coaches", body),
  getCoach: get("/company/coaches/:coachId"),
  updateCoach: patch("/company/coaches/:coachId", body),
  removeCoach: del("/company/coaches/:coachId"),
  dashboardStats: get("/company/dashboard/stats").answers<Reply<CompanyDashboardStats>>(),
  notifyClient: post("/company/clients/:clientId/notify", body),
  coachInvites: get("/company/coach-invites").answers<Reply<InviteLink>>(),
};
