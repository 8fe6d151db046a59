import { isObject } from "@/domain/values";

type Id = string | null | undefined;

// Aliases for replaced ids: records created offline get a new id on upload, and so do all rows of an edited day. Open
// screens still hold the old id, so both are valid until the app is closed.

const firstIds = new Map<Id, string>();
const idsNow = new Map<Id, string>();

/** The first id of a record, as a stable key. */
export const stableIdOf = <Given extends Id>(id: Given): Given | string => firstIds.get(id) ?? id;

/** Whether two ids mean the same record. Screens compare remembered ids by this, never by `===`. */
export const isSameId = (id: Id, otherId: Id): boolean => stableIdOf(id) === stableIdOf(otherId);

/** The id under which a list holds the record: a stale list has the old one. */
export const idInList = <Given extends Id>(list: readonly { id?: string }[], id: Given): Given | string =>
  list.find((record) => isSameId(record.id, id))?.id ?? id;

export function noteIdChange(before: string, now: string): void {
  if (before === now) return;
  const first = stableIdOf(before);
  firstIds.set(now, first);
  idsNow.set(first, now);
}

/** A restored backup may contain records under old ids. */
export function forgetIdChanges(): void {
  firstIds.clear();
  idsNow.clear();
}

/** The current id; undefined if it never changed. */
export const currentIdOf = (id: string): string | undefined => idsNow.get(stableIdOf(id));

/** Whether any id in it was made on this device. */
export const hasLocalId = (asked: unknown): boolean =>
  isObject(asked) ? Object.values(asked).some(hasLocalId) : String(asked).startsWith("local-");
