import { api, type RequestOptions } from "../api";
import { qs } from "./qs";
import { body, del, fields, get, patch, post, put, unlessMissing, withIds } from "./row";

/** A coach's own workspace. */
export const coach = {
  clientStepsGoal: get("/coach/clients/:clientId/steps-goal"),
  clientDayMetrics: get("/coach/clients/:clientId/day-metrics", (date?: string) => ({ date })),
  clientToday: get("/coach/clients/:clientId/today", (date?: string) => ({ date })),
  setClientStepsGoal: put("/coach/clients/:clientId/steps-goal", fields<{ targetSteps: number | null }>()),
  updateClient: put("/coach/:coachId/clients/:clientId", body),
  removeClient: <Answer = unknown>(
    coachId: string,
    clientId: string,
    plans?: string,
    options?: RequestOptions,
  ) =>
    api
      .del<Answer>(withIds("/coach/:coachId/clients/:clientId", [coachId, clientId]) + qs({ plans }), options)
      .catch(unlessMissing),
  availability: get("/coach/availability"),
  setAvailability: put("/coach/availability", body),
  clientsOverview: get("/coach/clients-overview"),
  /** Takes the id of the assignment where its neighbours take the client's. */
  setFollowUp: put("/coach/clients/:assignmentId/follow-up", body),
  updateClientAssignment: put("/coach/clients/:clientId/assignment", body),
  reassignClient: post("/coach/clients/:clientId/reassign", fields<{ coachId: string }>()),
  businessSummary: get("/coach/business-summary"),
  tasks: get("/coach/tasks"),
  createTask: post("/coach/tasks", body),
  updateTask: patch("/coach/tasks/:taskId", body),
  deleteTask: del("/coach/tasks/:taskId"),
  clientPermissions: get("/coach/clients/:clientId/permissions"),
  setClientPermissions: put("/coach/clients/:clientId/permissions", body),
  companyInvite: post("/coach/company/invite/:clientId"),
  resendCompanyInvite: post("/coach/company/invite/:clientId/resend"),
  dashboardActivity: get("/coach/dashboard/activity"),
  dashboardMessages: get("/coach/dashboard/messages"),
  dashboardStats: get("/coach/dashboard/stats"),
  logExerciseSwap: post(
    "/coach/exercise-swap-log",
    fields<{ oldExerciseName: string; newExerciseName: string }>(),
  ),
  invites: get("/coach/invites"),
  createInvite: post("/coach/invites", (invite?: object) => invite ?? {}),
  matches: get("/coach/matches"),
  updateMatch: patch("/coach/matches/:matchId", body),
  pendingNutritionLogs: get("/coach/nutrition-logs/pending"),
  reviewNutritionLog: post("/coach/nutrition-logs/:mealLogId/review", body),
  nutritionOverview: get("/coach/nutrition-overview"),
  packages: get("/coach/packages"),
  createPackage: post("/coach/packages", body),
  updatePackage: patch("/coach/packages/:packageId", body),
  deletePackage: del("/coach/packages/:packageId"),
  packageCheckout: post("/coach/packages/:packageId/checkout", body),
  plansOverview: get("/coach/plans-overview"),
  revenueOverview: get("/coach/revenue-overview"),
};
