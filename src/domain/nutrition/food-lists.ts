import { collatorFor } from "../formatters";
import { numberOrZero, roundTo } from "../numbers";
import type { Food } from "./records";

type NameOf = (food: Food) => string;

/** Merges lists without duplicates: a food stays at its first place. Foods without an id are dropped. */
export function mergeFoodLists<Item extends Food>(
  ...lists: readonly (readonly Item[] | null | undefined)[]
): Item[] {
  const merged = new Map<string, Item>();
  for (const food of lists.flatMap((list) => list ?? [])) {
    const id = food?.id ? String(food.id) : "";
    if (id && !merged.has(id)) merged.set(id, food);
  }
  return [...merged.values()];
}

const plainText = (text: string | null | undefined): string => (text ?? "").trim().toLowerCase();

/** A key of what is visible of a food: the library contains some foods twice. */
const lookOf = (food: Food, nameOf: NameOf): string =>
  [
    plainText(nameOf(food)).replace(/\s+/g, " "),
    roundTo(numberOrZero(food.calories)),
    roundTo(numberOrZero(food.servingSize)),
    plainText(food.servingUnit),
    plainText(food.brandName),
  ].join("|");

/** Deduplicates foods that look the same: the first verified one stays, else the first, each at its own place. */
export function withoutDuplicateFoods<Item extends Food>(
  foods: readonly Item[] | null | undefined,
  nameOf: NameOf,
): Item[] {
  const picks = new Map<string, Item>();
  for (const food of foods ?? []) {
    const look = lookOf(food, nameOf);
    const pick = picks.get(look);
    if (!pick || (!pick.isVerified && food.isVerified)) picks.set(look, food);
  }
  const picked = new Set(picks.values());
  return (foods ?? []).filter((food) => picked.has(food));
}

export type HistorySort = "recent" | "frequent" | "alphabetical";

/** Sorts the foods that were picked before, which come with the latest first. */
export function sortedHistory<Item extends Food>(
  foods: readonly Item[],
  sort: HistorySort,
  by: { pickCounts: Readonly<Record<string, number>>; nameOf: NameOf; language: string },
): Item[] {
  if (sort === "recent") return [...foods];
  if (sort === "frequent") {
    const picks = ({ id }: Item) => by.pickCounts[id ?? ""] ?? 0;
    return [...foods].sort((one, other) => picks(other) - picks(one));
  }
  const { compare } = collatorFor(by.language);
  return [...foods].sort((one, other) => compare(by.nameOf(one), by.nameOf(other)));
}
