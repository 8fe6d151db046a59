import { type UseQueryResult, useQueryClient } from "@tanstack/react-query";
import { serially } from "@/data/serially";
import { superadmin } from "@/data/server/endpoints/superadmin";
import { queryKeys } from "@/data/server/query-keys";
import { statsPayload, unwrap } from "@/domain/replies";
import { type AiContextConfig, mergedSettings } from "@/domain/staff/ai-context";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { byId, type WithId } from "../core/with-id";
import { useWrite, type WriteOptions } from "../core/write";
import { useQueryStatus } from "../query-status";
import { useStaffWrite } from "./staff-write";

// How the platform recognises foods: the superadmin's settings and queues.

const PENDING = queryKeys.saPendingFoodItemsAll;
const ALL = ["superadmin", "ai-context"];
const FLAGGED = [...ALL, "flagged-foods"];

export const useSaPendingFoodItems = (params?: object, options?: ReadOptions) =>
  useRead(queryKeys.saPendingFoodItems(params), () => superadmin.pendingFoodItems(params), options);

export const useSaFlaggedFoods = (params?: object, options?: ReadOptions) =>
  useRead(queryKeys.saFlaggedFoods(params), () => superadmin.reviewFlaggedFoods(params), options);

export const useSaAiContextConfig = (options?: ReadOptions) =>
  useRead(queryKeys.saAiContextConfig, () => superadmin.aiContextConfig(), options);

export const useSaAiContextUsage = (options?: ReadOptions) =>
  useRead(queryKeys.saAiContextUsage, () => superadmin.aiContextUsage(), options);

/** The state of one of these queries. They usually fail together, so a retry refetches all that have failed. */
export function useRecognitionStatus(recognition: UseQueryResult) {
  const client = useQueryClient();
  const { retry, ...state } = useQueryStatus({ recognition });
  const retryAll = () =>
    Promise.all([
      retry(),
      client.refetchQueries({ queryKey: ALL, predicate: (query) => query.state.status === "error" }),
    ]);
  return { ...state, retry: retryAll };
}

/** Takes the changed settings. The request replaces all of them, so the others are fetched just before. */
export const useUpdateSaAiContextConfig = (options?: WriteOptions<AiContextConfig>) =>
  useStaffWrite(
    {
      write: (changes: AiContextConfig) =>
        serially("settings of food recognition", async () => {
          const stored = statsPayload(await superadmin.aiContextConfig());
          return superadmin.updateAiContextConfig(mergedSettings(stored, changes));
        }),
      // The usage includes the cap, which is one of the settings.
      refresh: [queryKeys.saAiContextConfig, queryKeys.saAiContextUsage],
    },
    options,
  );

/** Fills the gaps of an estimate, which stays pending. */
export const useEnrichPendingFoodItem = (options?: WriteOptions<string>) =>
  useWrite(
    {
      write: async (id) => unwrap(await superadmin.reviewPendingFoodItem(id, { action: "enrich" })),
    },
    options,
  );

export const useReviewPendingFoodItem = (options?: WriteOptions<WithId>) =>
  useStaffWrite(
    {
      write: byId(superadmin.reviewPendingFoodItem),
      settled: [PENDING, FLAGGED],
      refresh: [queryKeys.libraryFoodsAll, queryKeys.saStats],
    },
    options,
  );

export const useUpdateFlaggedFood = (options?: WriteOptions<{ id: string; action: "keep" | "delete" }>) =>
  useStaffWrite(
    {
      write: ({ id, action }) => superadmin.updateFlaggedFood(id, { action }),
      settled: [PENDING, FLAGGED],
      refresh: [queryKeys.libraryFoodsAll],
    },
    options,
  );
