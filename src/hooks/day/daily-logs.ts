import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { dailyLogs } from "@/data/server/endpoints/daily-logs";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { queryKeys } from "@/data/server/query-keys";
import type { DayChange } from "@/domain/day/drink-changes";
import type { HealthDay } from "@/domain/health/records";
import { type Reply, unwrap } from "@/domain/replies";
import type { AdherenceChange } from "@/sync/changes/adherence-changes";
import { mutateWithOutbox } from "@/sync/mutate-with-outbox";
import type { NutritionLogRequest } from "@/sync/on-device/days";
import * as deviceDays from "@/sync/on-device/days";
import { localAware } from "@/sync/on-device/local-aware";
import { useOwnRead, useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useWrite, type WriteOptions } from "../core/write";
import { readHealthDay, readHealthDays } from "../health/health-days";

interface DayParams {
  date?: string;
  userId?: string;
}

interface HistoryParams {
  days?: number;
  take?: number;
  userId?: string;
}

/** Days, meals and the ticks of the meal plan, on the server or on this device. */
export const dailyLogRepository = {
  getDailyLog: (params: DayParams) =>
    localAware(
      () => dailyLogs.get(params),
      () => deviceDays.getDailyLog(params),
    )(),
  getDailyHistory: (params: HistoryParams) =>
    localAware(
      () => dailyLogs.history(params),
      () => deviceDays.getDailyHistory(params),
    )(),
  upsertDailyLog: (change: DayChange) => mutateWithOutbox("dailyLogs.upsert", change),
  logMeal: (request: NutritionLogRequest) => mutateWithOutbox("nutrition.log", request),
  /** Deletes a meal that was just logged. If that has not been sent yet, neither of the two is. */
  deleteLoggedMeal: (id: string) => mutateWithOutbox("nutrition.deleteLog", { id }),
  getAdherence: (params: DayParams) => nutrition.adherence(params),
  setAdherence: (change: AdherenceChange) => mutateWithOutbox("nutrition.setAdherence", change),
};

export const useDailyLog = (params: DayParams, options?: ReadOptions) =>
  useOwnRead(queryKeys.dailyLog, dailyLogRepository.getDailyLog, params, options);

export const useDailyHistory = (params: HistoryParams, options?: ReadOptions) =>
  useOwnRead(queryKeys.dailyHistory, dailyLogRepository.getDailyHistory, params, options);

/** The first drink of a day is added to the health platform's count, if that is cached at the tap. */
function fromHealthLiters(client: QueryClient, change: DayChange): DayChange {
  if (!change.drinkLog && !change.drinkEdit) return change;
  const health = unwrap(client.getQueryData<Reply<HealthDay>>(queryKeys.healthDay(change.date)));
  return health?.waterLiters ? { ...change, healthLiters: health.waterLiters } : change;
}

/**
 * Saves fields of a day, or one change of its drinks. The optimistic update and the queries to invalidate are defined
 * in the row of the outbox table.
 */
export const useUpsertDailyLog = (options?: WriteOptions<DayChange>) =>
  useWrite(
    {
      write: (change: DayChange, client) =>
        dailyLogRepository.upsertDailyLog(fromHealthLiters(client, change)),
    },
    options,
  );

/** The Undo of a meal that was just logged. */
export const useUndoMealLog = (options?: WriteOptions<string>) =>
  useWrite({ write: dailyLogRepository.deleteLoggedMeal }, options);

const FIVE_MINUTES = 300_000;

/** A day's figures from the phone's health platform. */
export const useHealthDay = (day?: string | null, options?: ReadOptions) =>
  useRead(queryKeys.healthDay(day), () => readHealthDay(day ?? ""), {
    needs: [day],
    staleTime: FIVE_MINUTES,
    ...options,
  });

/** The days as cached for an earlier range; later ones are null. Undefined if the first day isn't cached. */
function readBefore(client: QueryClient, days: readonly string[]): Reply<HealthDay>[] | undefined {
  const known = days.map((day) => client.getQueryData<Reply<HealthDay>>(queryKeys.healthDay(day)));
  return known[0] === undefined ? undefined : known.map((day) => day ?? null);
}

/** The same for several days in one request, which also fills the cache entry of each day. */
export function useHealthDays(days: readonly string[], options?: ReadOptions) {
  const client = useQueryClient();
  const { data, isLoading, isError, errorUpdateCount, refetch } = useRead(
    ["integrations", "health", "day", "range", ...days],
    async () => {
      const values = await readHealthDays(days);
      days.forEach((day, index) => {
        client.setQueryData(queryKeys.healthDay(day), values[index]);
      });
      return values;
    },
    { enabled: days.length > 0, staleTime: FIVE_MINUTES, ...options },
  );
  // Each new day makes a new range, with an empty cache entry. If fetching it fails, the days cached before are used.
  const known = data ?? (errorUpdateCount > 0 ? readBefore(client, days) : undefined);
  return days.map((_, index) => ({
    data: known?.[index],
    isLoading,
    isError,
    refetch,
  }));
}
