// Lists of records as the server would answer them.

export interface ListParams {
  take?: unknown;
  limit?: unknown;
}

/** For sorting: the latest first, by a field that holds an ISO time. */
export const newestFirst =
  <Item>(field: keyof Item) =>
  (a: Item, b: Item) => {
    const [left, right] = [String(a[field] ?? ""), String(b[field] ?? "")];
    return left === right ? 0 : left < right ? 1 : -1;
  };

export function applyLimit<Item>(items: Item[], { take, limit }: ListParams = {}): Item[] {
  const count = Number(take ?? limit);
  return count > 0 ? items.slice(0, count) : items;
}
