/** What a table holds for a text from outside. Names that every object knows, such as "valueOf", are none of its own. */
export const pickedFrom = <Value>(
  table: Readonly<Record<string, Value>> | null | undefined,
  key: string,
): Value | undefined => (table && Object.hasOwn(table, key) ? table[key] : undefined);
