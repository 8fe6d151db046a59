import type { Reply } from "@/domain/replies";
import type { ClientPermissions } from "@/domain/staff/client-permissions";
import type {
  ClientToday,
  CoachAvailabilityDay,
  CoachBusinessSummary,
  CoachClient,
  CoachDashboardMessages,
  CoachDashboardStats,
  CoachMatch,
  CoachPackage,
  InviteLink,
  RevenueOverview,
  SharedDayMetrics,
  StepsGoal,
} from "@/domain/staff/records";
import { api, type RequestOptions } from "../api";
import { qs } from "./qs";
import { body, del, fields, get, ignoreNotFound, patch, post, put, withIds } from "./row";

/** A coach's own workspace. */
export const coach = {
  clientStepsGoal: get("/coach/clients/:clientId/steps-goal").answers<Reply<StepsGoal>>(),
  clientDayMetrics: get("/coach/clients/:clientId/day-metrics", (date?: string) => ({ date })).answers<
    Reply<SharedDayMetrics>
  >(),
  clientToday: get("/coach/clients/:clientId/today", (date?: string) => ({ date })).answers<
    Reply<ClientToday>
  >(),
  setClientStepsGoal: put(
    "/coach/clients/:clientId/steps-goal",
    fields<{ targetSteps: number | null }>(),
  ).answers<Reply<StepsGoal>>(),
  updateClient: put("/coach/:coachId/clients/:clientId", body),
  removeClient: (coachId: string, clientId: string, plans?: string, options?: RequestOptions) =>
    api
      .del(withIds("/coach/:coachId/clients/:clientId", [coachId, clientId]) + qs({ plans }), options)
      .catch(ignoreNotFound),
  availability: get("/coach/availability").answers<Reply<CoachAvailabilityDay[]>>(),
  setAvailability: put("/coach/availability", body),
  clientsOverview: get("/coach/clients-overview").answers<Reply<CoachClient[]>>(),
  /** Unlike its neighbours, it takes the id of the assignment, not the client's. */
  setFollowUp: put("/coach/clients/:assignmentId/follow-up", body),
  updateClientAssignment: put("/coach/clients/:clientId/assignment", body),
  reassignClient: post("/coach/clients/:clientId/reassign", fields<{ coachId: string }>()),
  businessSummary: get("/coach/business-summary").answers<Reply<CoachBusinessSummary>>(),
  tasks: get("/coach/tasks"),
  createTask: post("/coach/tasks", body),
  updateTask: patch("/coach/tasks/:taskId", body),
  deleteTask: del("/coach/tasks/:taskId"),
  clientPermissions: get("/coach/clients/:clientId/permissions").answers<Reply<Partial<ClientPermissions>>>(),
  setClientPermissions: put("/coach/clients/:clientId/permissions", body),
  companyInvite: post("/coach/company/invite/:clientId").answers<Reply<InviteLink>>(),
  resendCompanyInvite: post("/coach/company/invite/:clientId/resend").answers<Reply<InviteLink>>(),
  dashboardActivity: get("/coach/dashboard/activity"),
  dashboardMessages: get("/coach/dashboard/messages").answers<Reply<CoachDashboardMessages>>(),
  dashboardStats: get("/coach/dashboard/stats").answers<Reply<CoachDashboardStats>>(),
  logExerciseSwap: post(
    "/coach/exercise-swap-log",
    fields<{ oldExerciseName: string; newExerciseName: string }>(),
  ),
  invites: get("/coach/invites").answers<Reply<InviteLink>>(),
  createInvite: post("/coach/invites", (invite?: object) => invite ?? {}),
  matches: get("/coach/matches").answers<Reply<CoachMatch[]>>(),
  updateMatch: patch("/coach/matches/:matchId", body),
  pendingNutritionLogs: get("/coach/nutrition-logs/pending"),
  reviewNutritionLog: post("/coach/nutrition-logs/:mealLogId/review", body),
  nutritionOverview: get("/coach/nutrition-overview"),
  packages: get("/coach/packages").answers<Reply<CoachPackage[]>>(),
  createPackage: post("/coach/packages", body),
  updatePackage: patch("/coach/packages/:packageId", body),
  deletePackage: del("/coach/packages/:packageId"),
  packageCheckout: post("/coach/packages/:packageId/checkout", body),
  plansOverview: get("/coach/plans-overview"),
  revenueOverview: get("/coach/revenue-overview").answers<Reply<RevenueOverview>>(),
};
