/** A new list of the records in what should be one; anything else in it, or in its place, is passed over. */
export const recordsIn = <Item extends object>(list: readonly Item[] | null | undefined): Item[] =>
  Array.isArray(list) ? list.filter((item) => typeof item === "object" && item !== null) : [];
