import type { Food } from "@/domain/records";
import type { Store } from "./store";

export type LibraryFood = Food & { id: string };
export const foodsOf = (store: Store) => store.table<LibraryFood>("foods");
