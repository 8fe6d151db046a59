import { library } from "@/data/server/endpoints/library";
import { useWrite, type WriteOptions } from "../core/write";

// Single look-ups outside the library. Each runs when somebody asks, and its answer goes to the caller alone.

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
