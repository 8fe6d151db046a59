import { library } from "@/data/server/endpoints/library";
import { useWrite, type WriteOptions } from "../core/write";

// Single lookups outside the library. They run on demand, and their results aren't cached.

interface ProductSearch {
  query: string;
  signal?: AbortSignal;
}

interface CodeLookup {
  barcode: string;
  signal?: AbortSignal;
}

export const useOpenFoodFactsSearch = (options?: WriteOptions<ProductSearch>) =>
  useWrite(
    { write: ({ query, signal }: ProductSearch) => library.searchOpenFoodFacts(query, { signal }) },
    options,
  );

export const useFoodByBarcode = (options?: WriteOptions<CodeLookup>) =>
  useWrite(
    { write: ({ barcode, signal }: CodeLookup) => library.foodByBarcode(barcode, { signal }) },
    options,
  );
