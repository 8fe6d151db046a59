import { body, del, fields, get, patch, post, put, query } from "./row";

/** The superadmin's console. */
export const superadmin = {
  companies: get("/superadmin/companies", query),
  createCompany: post("/superadmin/companies", body),
  getCompany: get("/superadmin/companies/:companyId"),
  updateCompany: patch("/superadmin/companies/:companyId", body),
  deleteCompany: del("/superadmin/companies/:companyId", fields<{ confirmName: string }>()),
  coaches: get("/superadmin/coaches", query),
  stats: get("/superadmin/stats"),
  consent: get("/superadmin/consent", query),
  errors: get("/superadmin/errors", query),
  enrichFood: post("/superadmin/foods/enrich", fields<{ id: string }>()),
  resolveError: patch("/superadmin/errors", fields<{ id: string; resolved: boolean }>()),
  clearResolvedErrors: del("/superadmin/errors"),
  users: get("/superadmin/users", query),
  createUser: post("/superadmin/users", body),
  getUser: get("/superadmin/users/:userId"),
  updateUser: patch("/superadmin/users/:userId", body),
  deleteUser: del("/superadmin/users/:userId"),
  aiContextConfig: get("/superadmin/ai-context/config"),
  updateAiContextConfig: put("/superadmin/ai-context/config", body),
  aiContextUsage: get("/superadmin/ai-context/usage"),
  pendingFoodItems: get("/superadmin/ai-context/pending-items", query),
  reviewPendingFoodItem: patch("/superadmin/ai-context/pending-items/:itemId", body),
  reviewFlaggedFoods: get("/superadmin/ai-context/review-items", query),
  updateFlaggedFood: patch("/superadmin/ai-context/review-items/:itemId", body),
};
