import type { Food } from "@/domain/nutrition/records";
import type { Listed } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import type { AiContextConfig, AiContextUsage, FlaggedFood } from "@/domain/staff/ai-context";
import type { PendingFoodItem } from "@/domain/staff/console-foods";
import type { ConsentAnalytics, ErrorReportEvent, SuperadminStats } from "@/domain/staff/console-reports";
import type { DirectoryCoach, DirectoryCompany, DirectoryUser } from "@/domain/staff/records";
import { body, del, fields, get, patch, post, put, query } from "./row";

/** The superadmin's console. */
export const superadmin = {
  companies: get("/superadmin/companies", query).answers<Listed<DirectoryCompany>>(),
  createCompany: post("/superadmin/companies", body),
  getCompany: get("/superadmin/companies/:companyId"),
  updateCompany: patch("/superadmin/companies/:companyId", body),
  deleteCompany: del("/superadmin/companies/:companyId", fields<{ confirmName: string }>()),
  coaches: get("/superadmin/coaches", query).answers<Listed<DirectoryCoach>>(),
  stats: get("/superadmin/stats").answers<Reply<SuperadminStats>>(),
  consent: get("/superadmin/consent", query).answers<Reply<ConsentAnalytics>>(),
  errors: get("/superadmin/errors", query).answers<
    Reply<{ events?: ErrorReportEvent[]; unresolved?: number }>
  >(),
  enrichFood: post("/superadmin/foods/enrich", fields<{ id: string }>()).answers<
    Reply<{ food?: Food | null }>
  >(),
  resolveError: patch("/superadmin/errors", fields<{ id: string; resolved: boolean }>()),
  clearResolvedErrors: del("/superadmin/errors"),
  users: get("/superadmin/users", query).answers<Listed<DirectoryUser>>(),
  createUser: post("/superadmin/users", body),
  getUser: get("/superadmin/users/:userId"),
  updateUser: patch("/superadmin/users/:userId", body),
  deleteUser: del("/superadmin/users/:userId"),
  aiContextConfig: get("/superadmin/ai-context/config").answers<Reply<AiContextConfig>>(),
  updateAiContextConfig: put("/superadmin/ai-context/config", body),
  aiContextUsage: get("/superadmin/ai-context/usage").answers<Reply<AiContextUsage>>(),
  pendingFoodItems: get("/superadmin/ai-context/pending-items", query).answers<Reply<PendingFoodItem[]>>(),
  reviewPendingFoodItem: patch("/superadmin/ai-context/pending-items/:itemId", body).answers<
    Reply<PendingFoodItem>
  >(),
  reviewFlaggedFoods: get("/superadmin/ai-context/review-items", query).answers<Reply<FlaggedFood[]>>(),
  updateFlaggedFood: patch("/superadmin/ai-context/review-items/:itemId", body),
};
