import { superadmin } from "@/data/server/endpoints/superadmin";
import { queryKeys } from "@/data/server/query-keys";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { byId, type WithId } from "../core/with-id";
import { useWrite, type WriteOptions } from "../core/write";

// How the platform recognises foods: the superadmin's settings and queues.

const PENDING = queryKeys.saPendingFoodItemsAll;
const FLAGGED = ["superadmin", "ai-context", "flagged-foods"];

export const useSaPendingFoodItems = (params?: object, options?: ReadOptions) =>
  useRead(queryKeys.saPendingFoodItems(params), () => superadmin.pendingFoodItems(params), options);

export const useSaFlaggedFoods = (params?: object, options?: ReadOptions) =>
  useRead(queryKeys.saFlaggedFoods(params), () => superadmin.reviewFlaggedFoods(params), options);

export const useSaAiContextConfig = (options?: ReadOptions) =>
  useRead(queryKeys.saAiContextConfig, () => superadmin.aiContextConfig(), options);

export const useSaAiContextUsage = (options?: ReadOptions) =>
  useRead(queryKeys.saAiContextUsage, () => superadmin.aiContextUsage(), options);

export const useUpdateSaAiContextConfig = (options?: WriteOptions<object>) =>
  useWrite(
    {
      write: (config: object) => superadmin.updateAiContextConfig(config),
      refresh: [queryKeys.saAiContextConfig],
    },
    options,
  );

export const useReviewPendingFoodItem = (options?: WriteOptions<WithId>) =>
  useWrite(
    {
      write: byId(superadmin.reviewPendingFoodItem),
      refresh: [PENDING, FLAGGED, queryKeys.libraryFoodsAll, queryKeys.saStats],
    },
    options,
  );

export const useUpdateFlaggedFood = (options?: WriteOptions<{ id: string; action: "keep" | "delete" }>) =>
  useWrite(
    {
      write: ({ id, action }) => superadmin.updateFlaggedFood(id, { action }),
      refresh: [FLAGGED, queryKeys.libraryFoodsAll],
    },
    options,
  );
