import type { QueryKey } from "@tanstack/react-query";

/** Stands for any one element of a cache key: `["coach", "clients", ANY, "today"]`. */
export const ANY: unique symbol = Symbol("any element");

export type KeyPattern = readonly unknown[];

/** Whether a key begins with the pattern. Objects in it need to hold only the pattern's fields. */
export const keyMatches = (key: QueryKey, pattern: KeyPattern): boolean =>
  pattern.length <= key.length && pattern.every((part, index) => partMatches(key[index], part));

function partMatches(part: unknown, wanted: unknown): boolean {
  if (wanted === ANY || part === wanted) return true;
  if (typeof part !== "object" || typeof wanted !== "object" || part === null || wanted === null)
    return false;
  return Object.entries(wanted).every(([field, value]) =>
    partMatches((part as Record<string, unknown>)[field], value),
  );
}
