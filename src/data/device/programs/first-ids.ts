import { isObject } from "@/domain/values";

type Id = string | null | undefined;

// What was made without a connection gets another id when it is sent, and so do all rows of a day that was edited. Whoever
// has it open then still knows the first one: both mean the same until the app is closed.

const firstIds = new Map<Id, string>();
const idsNow = new Map<Id, string>();

/** By which id this was known first: as a key that stays. */
export const firstIdOf = <Given extends Id>(id: Given): Given | string => firstIds.get(id) ?? id;

/** Whether two ids mean the same. What a page remembers is told apart by this, never by `===`. */
export const isSameId = (one: Id, other: Id): boolean => firstIdOf(one) === firstIdOf(other);

/** The id by which a list has it. A list that was read before has the former one. */
export const idAmong = <Given extends Id>(all: readonly { id?: string }[], id: Given): Given | string =>
  all.find((one) => isSameId(one.id, id))?.id ?? id;

export function noteNewId(before: string, now: string): void {
  if (before === now) return;
  const first = firstIdOf(before);
  firstIds.set(now, first);
  idsNow.set(first, now);
}

/** A backup may bring back what bears a former id. */
export function forgetNewIds(): void {
  firstIds.clear();
  idsNow.clear();
}

/** How it is called now; undefined if it never had another id. */
export const idNow = (id: string): string | undefined => idsNow.get(firstIdOf(id));

/** Whether any id in it was made on this device. */
export const hasLocalId = (asked: unknown): boolean =>
  isObject(asked) ? Object.values(asked).some(hasLocalId) : String(asked).startsWith("local-");
