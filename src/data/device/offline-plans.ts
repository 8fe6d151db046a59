import type { QueryClient, QueryKey } from "@tanstack/react-query";
import type { NutritionPlan, Routine } from "@/domain/records";
import { now } from "@/platform/clock";
import { queryKeys } from "../server/query-keys";
import { clear, createStore, get, set } from "./stores";

// The plans and routines that the server sent last, for a start without a connection and without a saved cache.

const store = createStore("korvane-plan-offline", "v1");
const NUTRITION = "plans:nutrition";
const TRAINING = "plans:training";

type List<Item> = readonly Item[] | null | undefined;

export const saveNutritionPlans = (plans: List<NutritionPlan>): Promise<void> =>
  set(NUTRITION, { plans: plans ?? [], savedAt: now() }, store);

export const saveTrainingRoutines = (routines: List<Routine>): Promise<void> =>
  set(TRAINING, { routines: routines ?? [], savedAt: now() }, store);

export const getOfflineNutritionPlans = async (): Promise<NutritionPlan[]> =>
  (await get<{ plans: NutritionPlan[] }>(NUTRITION, store))?.plans ?? [];

export const getOfflineTrainingRoutines = async (): Promise<Routine[]> =>
  (await get<{ routines: Routine[] }>(TRAINING, store))?.routines ?? [];

export const clearPlanOfflineCache = (): Promise<void> => clear(store);

/** Fills an empty query cache with the plans kept here. They count as out of date, so the next answer replaces them. */
export async function hydrateOfflinePlans(
  client: QueryClient,
  { plansParams, routinesParams }: { plansParams?: object; routinesParams?: object } = {},
): Promise<void> {
  const seed = (key: QueryKey, list: unknown[]) => {
    if (list.length > 0 && client.getQueryData(key) === undefined)
      client.setQueryData(key, { data: list }, { updatedAt: 0 });
  };
  seed(queryKeys.plansActive(plansParams), await getOfflineNutritionPlans());
  seed(queryKeys.routines(routinesParams), await getOfflineTrainingRoutines());
}
