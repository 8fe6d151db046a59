import { useState } from "react";
import { serially } from "@/data/serially";
import { coach } from "@/data/server/endpoints/coach";
import { queryKeys } from "@/data/server/query-keys";
import { numberOrZero } from "@/domain/numbers";
import { asArray } from "@/domain/replies";
import type { CoachPackage } from "@/domain/staff/records";
import { REFRESH } from "@/sync/cache/refresh";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { byId, type WithId } from "../core/with-id";
import type { WriteOptions } from "../core/write";
import { useStaffWrite } from "./staff-write";

const PACKAGES = [queryKeys.coachPackages, queryKeys.coachRevenueOverview];

export const useCoachDashboardStats = (options?: ReadOptions) =>
  useRead(queryKeys.coachDashboardStats, () => coach.dashboardStats(), options);

export const useCoachDashboardMessages = (options?: ReadOptions) =>
  useRead(queryKeys.coachDashboardMessages, () => coach.dashboardMessages(), options);

// Ready for use: no screen needs it yet.
export const useCoachDashboardActivity = (options?: ReadOptions) =>
  useRead(queryKeys.coachDashboardActivity, () => coach.dashboardActivity(), options);

/** Clients who asked to be coached. */
export const useCoachMatches = (options?: ReadOptions) =>
  useRead(queryKeys.coachMatches, () => coach.matches(), options);

/** Accepts or declines a client. Accepted clients can be messaged and booked at once. */
export const useUpdateCoachMatch = (options?: WriteOptions<WithId>) =>
  useStaffWrite(
    {
      write: byId(coach.updateMatch),
      settled: [queryKeys.coachMatches, queryKeys.messagesConversations(), ...REFRESH.roster],
    },
    options,
  );

export const useCoachPackages = (options?: ReadOptions) =>
  useRead(queryKeys.coachPackages, () => coach.packages(), options);

type PackageFields = Required<Omit<CoachPackage, "id">>;

const fieldsOf = ({ name, sessions, price, description, isPopular }: CoachPackage): PackageFields => ({
  name: name ?? "",
  sessions: numberOrZero(sessions),
  price: numberOrZero(price),
  description: description ?? "",
  isPopular: Boolean(isPopular),
});

interface PackageChange extends Partial<PackageFields> {
  id: string;
}

/** Changes a package. The request replaces the whole package, so the untouched fields are fetched just before. */
const changePackage = ({ id, ...changes }: PackageChange) =>
  serially(`package ${id}`, async () => {
    const stored = asArray(await coach.packages()).find((one) => one.id === id);
    return coach.updatePackage(id, { ...(stored && fieldsOf(stored)), ...changes });
  });

/**
 * One instance per form. After a lost response a retry may correct the package that this form has created, but never
 * another's.
 */
export function useCreateCoachPackage(options?: WriteOptions<PackageFields>) {
  const [form] = useState(() => ({}));
  return useStaffWrite(
    {
      write: (fields: PackageFields) => coach.createPackage(fields),
      dedupe: {
        list: () => ({ queryKey: queryKeys.coachPackages, read: () => coach.packages() }),
        same: (one: CoachPackage, sent: PackageFields) =>
          one.name === sent.name &&
          numberOrZero(one.sessions) === numberOrZero(sent.sessions) &&
          numberOrZero(one.price) === numberOrZero(sent.price),
        form,
        change: (id, changes) => changePackage({ id, ...changes }),
      },
      // After a lost response the package must show in the list, or the coach would write it again.
      settled: PACKAGES,
    },
    options,
  );
}

export const useUpdateCoachPackage = (options?: WriteOptions<PackageChange>) =>
  useStaffWrite({ write: changePackage, settled: PACKAGES }, options);

export const useDeleteCoachPackage = (options?: WriteOptions<string>) =>
  useStaffWrite({ write: (id: string) => coach.deletePackage(id), settled: PACKAGES }, options);

export const useCoachRevenueOverview = (options?: ReadOptions) =>
  useRead(queryKeys.coachRevenueOverview, () => coach.revenueOverview(), options);

// Ready for use: no screen needs it yet.
/** Meals that a coach has asked to look at. */
export const useCoachPendingNutritionLogs = (options?: ReadOptions) =>
  useRead(queryKeys.coachPendingNutrition, () => coach.pendingNutritionLogs(), options);

// Ready for use: no screen needs it yet.
export const useReviewNutritionLog = (options?: WriteOptions<{ id: string; action: string }>) =>
  useStaffWrite(
    {
      write: ({ id, action }) => coach.reviewNutritionLog(id, { action }),
      refresh: [queryKeys.coachPendingNutrition, queryKeys.coachDashboardActivity],
    },
    options,
  );
