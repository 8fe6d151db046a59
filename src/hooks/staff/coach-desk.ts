import { coach } from "@/data/server/endpoints/coach";
import { queryKeys } from "@/data/server/query-keys";
import type { CoachDashboardMessages, CoachDashboardStats } from "@/domain/records";
import type { Reply } from "@/domain/replies";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { byId, type WithId } from "../core/with-id";
import { useWrite, type WriteOptions } from "../core/write";

const PACKAGES = [queryKeys.coachPackages, queryKeys.coachRevenueOverview];

export const useCoachDashboardStats = (options?: ReadOptions<Reply<CoachDashboardStats>>) =>
  useRead<Reply<CoachDashboardStats>>(queryKeys.coachDashboardStats, () => coach.dashboardStats(), options);

export const useCoachDashboardMessages = (options?: ReadOptions<Reply<CoachDashboardMessages>>) =>
  useRead<Reply<CoachDashboardMessages>>(
    queryKeys.coachDashboardMessages,
    () => coach.dashboardMessages(),
    options,
  );

export const useCoachDashboardActivity = (options?: ReadOptions) =>
  useRead(queryKeys.coachDashboardActivity, () => coach.dashboardActivity(), options);

/** Clients who asked to be coached. */
export const useCoachMatches = (options?: ReadOptions) =>
  useRead(queryKeys.coachMatches, () => coach.matches(), options);

export const useUpdateCoachMatch = (options?: WriteOptions<WithId>) =>
  useWrite(
    { write: byId(coach.updateMatch), refresh: [queryKeys.coachMatches, queryKeys.messagesConversations()] },
    options,
  );

export const useCoachPackages = (options?: ReadOptions) =>
  useRead(queryKeys.coachPackages, () => coach.packages(), options);

export const useCreateCoachPackage = (options?: WriteOptions<object>) =>
  useWrite({ write: (fields: object) => coach.createPackage(fields), refresh: PACKAGES }, options);

export const useUpdateCoachPackage = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(coach.updatePackage), refresh: PACKAGES }, options);

export const useDeleteCoachPackage = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => coach.deletePackage(id), refresh: PACKAGES }, options);

export const useCoachRevenueOverview = (options?: ReadOptions) =>
  useRead(queryKeys.coachRevenueOverview, () => coach.revenueOverview(), options);

/** Meals that a coach has asked to look at. */
export const useCoachPendingNutritionLogs = (options?: ReadOptions) =>
  useRead(queryKeys.coachPendingNutrition, () => coach.pendingNutritionLogs(), options);

export const useReviewNutritionLog = (options?: WriteOptions<{ id: string; action: string }>) =>
  useWrite(
    {
      write: ({ id, action }) => coach.reviewNutritionLog(id, { action }),
      refresh: [queryKeys.coachPendingNutrition, queryKeys.coachDashboardActivity],
    },
    options,
  );
