import { coach } from "@/data/server/endpoints/coach";
import { queryKeys } from "@/data/server/query-keys";
import { numberOrZero } from "@/domain/numbers";
import type { CoachPackage } from "@/domain/staff/records";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { REFRESH } from "../core/refresh";
import { byId, type WithId } from "../core/with-id";
import { useWrite, type WriteOptions } from "../core/write";

const PACKAGES = [queryKeys.coachPackages, queryKeys.coachRevenueOverview];

export const useCoachDashboardStats = (options?: ReadOptions) =>
  useRead(queryKeys.coachDashboardStats, () => coach.dashboardStats(), options);

export const useCoachDashboardMessages = (options?: ReadOptions) =>
  useRead(queryKeys.coachDashboardMessages, () => coach.dashboardMessages(), options);

export const useCoachDashboardActivity = (options?: ReadOptions) =>
  useRead(queryKeys.coachDashboardActivity, () => coach.dashboardActivity(), options);

/** Clients who asked to be coached. */
export const useCoachMatches = (options?: ReadOptions) =>
  useRead(queryKeys.coachMatches, () => coach.matches(), options);

/** Takes a client on, or declines. Whoever is taken on can be written to and booked at once. */
export const useUpdateCoachMatch = (options?: WriteOptions<WithId>) =>
  useWrite(
    {
      write: byId(coach.updateMatch),
      settled: [queryKeys.coachMatches, queryKeys.messagesConversations(), ...REFRESH.roster],
    },
    options,
  );

export const useCoachPackages = (options?: ReadOptions) =>
  useRead(queryKeys.coachPackages, () => coach.packages(), options);

type PackageFields = Required<Pick<CoachPackage, "name" | "sessions" | "price">> & Partial<CoachPackage>;

export const useCreateCoachPackage = (options?: WriteOptions<PackageFields>) =>
  useWrite(
    {
      write: (fields: PackageFields) => coach.createPackage(fields),
      recognise: {
        list: () => ({ queryKey: queryKeys.coachPackages, read: () => coach.packages() }),
        same: (one: CoachPackage, sent: PackageFields) =>
          one.name === sent.name &&
          numberOrZero(one.sessions) === numberOrZero(sent.sessions) &&
          numberOrZero(one.price) === numberOrZero(sent.price),
      },
      refresh: PACKAGES,
    },
    options,
  );

export const useUpdateCoachPackage = (options?: WriteOptions<WithId>) =>
  useWrite({ write: byId(coach.updatePackage), settled: PACKAGES }, options);

export const useDeleteCoachPackage = (options?: WriteOptions<string>) =>
  useWrite({ write: (id: string) => coach.deletePackage(id), settled: PACKAGES }, options);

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
