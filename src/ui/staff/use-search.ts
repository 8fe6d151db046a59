import { asTyped } from "@/i18n/as-typed";

/** The items that contain the query in one of the named fields, as people type it. */
export function useSearch<Item extends object>(
  items: readonly Item[],
  fields: readonly (keyof Item)[],
  query: string,
): readonly Item[] {
  const wanted = asTyped(query);
  if (!wanted) return items;
  return items.filter((item) => fields.some((field) => asTyped(String(item[field] ?? "")).includes(wanted)));
}
