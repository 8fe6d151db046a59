/** Looks up a text from outside among a table's own keys: every object inherits names such as "valueOf". */
export const lookUp = <Value>(
  table: Readonly<Record<string, Value>> | null | undefined,
  key: string,
): Value | undefined => (table && Object.hasOwn(table, key) ? table[key] : undefined);
