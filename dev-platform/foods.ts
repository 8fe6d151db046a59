import type { Food } from "@/domain/nutrition/records";
import type { Store } from "./store";

export type LibraryFood = Food & { id: string };
export const foodsOf = (store: Store) => store.table<LibraryFood>("foods");

/** A product of the open product database, by its barcode; the values are those of 100 g or ml. */
export type Product = Pick<
  Food,
  "name" | "brandName" | "servingUnit" | "calories" | "protein" | "carbs" | "fat"
> & {
  id: string;
  /** What the pack holds, as it is printed there. */
  quantity: string;
};
export const productsOf = (store: Store) => store.table<Product>("products");
