import { library } from "@/data/server/endpoints/library";
import type { Food, Product } from "@/domain/nutrition/records";
import type { Reply } from "@/domain/replies";
import { useWrite, type WriteOptions } from "../core/write";

// Single look-ups outside the library. Each runs when somebody asks, and its answer goes to the caller alone.

type ProductsFound = Reply<{ results?: Product[] | null }>;

/** The library's food for a code, and where the server found it. */
type FoodFound = Reply<{ food?: Food | null; source?: string | null }>;

interface ProductSearch {
  query: string;
  signal?: AbortSignal;
}

interface CodeLookup {
  barcode: string;
  signal?: AbortSignal;
}

export const useOpenFoodFactsSearch = (options?: WriteOptions<ProductSearch, ProductsFound>) =>
  useWrite(
    {
      write: ({ query, signal }: ProductSearch) => library.searchOpenFoodFacts(query, { signal }),
    },
    options,
  );

export const useFoodByBarcode = (options?: WriteOptions<CodeLookup, FoodFound>) =>
  useWrite(
    { write: ({ barcode, signal }: CodeLookup) => library.foodByBarcode(barcode, { signal }) },
    options,
  );
