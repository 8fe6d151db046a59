import { normalizeForSearch } from "@/i18n/normalize-for-search";

/** The items that contain the query in one of the named fields, compared by `normalizeForSearch`. */
export function useSearch<Item extends object>(
  items: readonly Item[],
  fields: readonly (keyof Item)[],
  query: string,
): readonly Item[] {
  const wanted = normalizeForSearch(query);
  if (!wanted) return items;
  return items.filter((item) =>
    fields.some((field) => normalizeForSearch(String(item[field] ?? "")).includes(wanted)),
  );
}
