import { nutrition } from "@/data/server/endpoints/nutrition";
import { queryKeys } from "@/data/server/query-keys";
import type { AdherenceChange } from "../core/adherence-changes";
import { mutateWithOutbox } from "../core/mutate-with-outbox";
import type { ProfileChange } from "../core/profile-changes";
import { useOwnRead, useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import type { SupplementIntake } from "../core/supplement-changes";
import { useWrite, type WriteOptions } from "../core/write";
import { dailyLogRepository, useTakeBackMeal } from "../day/daily-logs";
import type { NutritionLogRequest } from "../device/days";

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

/** What became of the day's planned foods. */
export const useAdherence = (params: { date?: string }, options?: ReadOptions) =>
  useOwnRead(queryKeys.adherence, dailyLogRepository.getAdherence, params, options);

export const useSupplementLogs = (params?: { date?: string; clientId?: string }, options?: ReadOptions) =>
  useOwnRead(queryKeys.supplementLogs, nutrition.supplementLogs, params, { field: "clientId", ...options });

// Nothing uses this yet.
export const useSaveMealSlotPrefs = (options?: WriteOptions<object>) =>
  useWrite(
    {
      write: (preferences: object) => nutrition.saveMealSlotPrefs(preferences),
      refresh: [queryKeys.mealSlotPrefs],
    },
    options,
  );

/** Saves fields of the client's own profile; the others stay. */
export const useUpsertNutritionProfile = (options?: WriteOptions<ProfileChange>) =>
  useWrite(
    { write: (change: ProfileChange) => mutateWithOutbox("nutrition.upsertProfile", change) },
    options,
  );

// Nothing uses this yet.
/** Ticks planned foods as eaten or left out. What is sent is formed from the day's list by then. */
export const useSetMealPlanAdherence = (options?: WriteOptions<AdherenceChange>) =>
  useWrite({ write: dailyLogRepository.setAdherence }, options);

export const useLogSupplement = (options?: WriteOptions<SupplementIntake>) =>
  useWrite(
    { write: (intake: SupplementIntake) => mutateWithOutbox("nutrition.logSupplement", intake) },
    options,
  );

export const useLogNutrition = (options?: WriteOptions<NutritionLogRequest>) =>
  useWrite({ write: dailyLogRepository.logMeal }, options);

// Nothing uses this yet.
/** A planned food that the log ticked off is open again only after `useRemoveMeal`. */
export const useDeleteMealLog = useTakeBackMeal;
