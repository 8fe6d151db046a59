/** The items that contain the query in one of the named fields, whatever the case. */
export function useSearch<Item extends object>(
  items: readonly Item[],
  fields: readonly (keyof Item)[],
  query: string,
): readonly Item[] {
  const wanted = query.trim().toLowerCase();
  if (!wanted) return items;
  return items.filter((item) =>
    fields.some((field) =>
      String(item[field] ?? "")
        .toLowerCase()
        .includes(wanted),
    ),
  );
}
