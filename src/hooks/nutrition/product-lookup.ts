import { library } from "@/data/server/endpoints/library";
import { useWrite, type WriteOptions } from "../core/write";

// Single look-ups outside the library. Each runs when somebody asks, and its answer goes to the caller alone.

export const useOpenFoodFactsSearch = (options?: WriteOptions<{ query: string; signal?: AbortSignal }>) =>
  useWrite({ write: ({ query, signal }) => library.searchOpenFoodFacts(query, { signal }) }, options);

export const useFoodByBarcode = (options?: WriteOptions<{ barcode: string; signal?: AbortSignal }>) =>
  useWrite({ write: ({ barcode, signal }) => library.foodByBarcode(barcode, { signal }) }, options);
