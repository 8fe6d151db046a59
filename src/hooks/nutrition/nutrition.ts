import { nutrition } from "@/data/server/endpoints/nutrition";
import { queryKeys } from "@/data/server/query-keys";
import type { AdherenceChange } from "@/sync/changes/adherence-changes";
import type { ProfileChange } from "@/sync/changes/profile-changes";
import type { SupplementIntake } from "@/sync/changes/supplement-changes";
import { mutateWithOutbox } from "@/sync/mutate-with-outbox";
import type { NutritionLogRequest } from "@/sync/on-device/days";
import { useOwnRead, useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useWrite, type WriteOptions } from "../core/write";
import { dailyLogRepository, useUndoMealLog } from "../day/daily-logs";

export const useNutritionProfile = (options?: ReadOptions) =>
  useOwnRead(
    (params) => [...queryKeys.nutritionProfile, params?.userId ?? null],
    () => nutrition.profile(),
    null,
    options,
  );

export const useMealSlotPrefs = (options?: ReadOptions) =>
  useOwnRead(
    (params) => [...queryKeys.mealSlotPrefs, params?.userId ?? null],
    () => nutrition.mealSlotPrefs(),
    null,
    options,
  );

/** A client's profile, as the coach reads it. */
export const useClientNutritionProfile = (clientId?: string | null, options?: ReadOptions) =>
  useRead(queryKeys.clientNutritionProfile(clientId), () => nutrition.clientProfile({ clientId }), {
    needs: [clientId],
    ...options,
  });

/** Which of the day's planned foods were eaten or skipped. */
export const useAdherence = (params: { date?: string }, options?: ReadOptions) =>
  useOwnRead(queryKeys.adherence, dailyLogRepository.getAdherence, params, options);

export const useSupplementLogs = (params?: { date?: string; clientId?: string }, options?: ReadOptions) =>
  useOwnRead(queryKeys.supplementLogs, nutrition.supplementLogs, params, { field: "clientId", ...options });

// Ready for use: no screen needs it yet.
export const useSaveMealSlotPrefs = (options?: WriteOptions<object>) =>
  useWrite(
    {
      write: (preferences: object) => nutrition.saveMealSlotPrefs(preferences),
      refresh: [queryKeys.mealSlotPrefs],
    },
    options,
  );

/** Partial update of the client's own profile. */
export const useUpsertNutritionProfile = (options?: WriteOptions<ProfileChange>) =>
  useWrite(
    { write: (change: ProfileChange) => mutateWithOutbox("nutrition.upsertProfile", change) },
    options,
  );

// Ready for use: no screen needs it yet.
/** Marks planned foods as eaten or skipped. The request is built just before sending, from the day's latest list. */
export const useSetMealPlanAdherence = (options?: WriteOptions<AdherenceChange>) =>
  useWrite({ write: dailyLogRepository.setAdherence }, options);

export const useLogSupplement = (options?: WriteOptions<SupplementIntake>) =>
  useWrite(
    { write: (intake: SupplementIntake) => mutateWithOutbox("nutrition.logSupplement", intake) },
    options,
  );

export const useLogNutrition = (options?: WriteOptions<NutritionLogRequest>) =>
  useWrite({ write: dailyLogRepository.logMeal }, options);

// Ready for use: no screen needs it yet.
/** Doesn't untick a planned food; `useRemoveMeal` does. */
export const useDeleteMealLog = useUndoMealLog;
