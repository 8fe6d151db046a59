import type { QueryClient, QueryKey } from "@tanstack/react-query";
import type { NutritionPlan } from "@/domain/nutrition/records";
import type { Routine } from "@/domain/training/records";
import { now } from "@/platform/clock";
import { getLocalDataOwner } from "./data-owner";
import { clear, createStore, get, set } from "./stores";

// The plans and routines that were fetched last, for an offline start without a persisted query cache. Only the account
// for which they were stored gets them.

const store = createStore("korvane-plan-offline", "v1");
const NUTRITION = "plans:nutrition";
const TRAINING = "plans:training";

type List<Item> = readonly Item[] | null | undefined;

export const saveNutritionPlans = (plans: List<NutritionPlan>, owner = getLocalDataOwner()): Promise<void> =>
  set(NUTRITION, { plans: plans ?? [], savedAt: now(), owner }, store);

export const saveTrainingRoutines = (routines: List<Routine>, owner = getLocalDataOwner()): Promise<void> =>
  set(TRAINING, { routines: routines ?? [], savedAt: now(), owner }, store);

interface Kept {
  plans?: NutritionPlan[];
  routines?: Routine[];
  savedAt?: number;
  owner?: string | null;
}

async function keptFor(owner: string | null, key: string): Promise<Kept> {
  const kept = await get<Kept>(key, store);
  return kept?.owner && kept.owner === owner ? kept : {};
}

// Ready for use: no screen needs it yet.
export const getOfflineNutritionPlans = async (): Promise<NutritionPlan[]> =>
  (await keptFor(getLocalDataOwner(), NUTRITION)).plans ?? [];

// Ready for use: no screen needs it yet.
export const getOfflineTrainingRoutines = async (): Promise<Routine[]> =>
  (await keptFor(getLocalDataOwner(), TRAINING)).routines ?? [];

export const clearPlanOfflineCache = (): Promise<void> => clear(store);

/** Fills an empty query cache with the stored plans. They count as stale, so the next response replaces them. */
export async function hydrateOfflinePlans(
  client: QueryClient,
  owner: string,
  keys: { plans: QueryKey; routines: QueryKey },
): Promise<void> {
  const seed = async (queryKey: QueryKey, { plans, routines, savedAt }: Kept) => {
    const list = plans ?? routines ?? [];
    if (list.length === 0 || client.getQueryData(queryKey) !== undefined) return;
    // Without the time of their fetch, screens would take them for data that were only entered here.
    client.setQueryData(queryKey, { data: list }, { updatedAt: savedAt });
    await client.invalidateQueries({ queryKey, exact: true, refetchType: "none" });
  };
  await seed(keys.plans, await keptFor(owner, NUTRITION));
  await seed(keys.routines, await keptFor(owner, TRAINING));
}
