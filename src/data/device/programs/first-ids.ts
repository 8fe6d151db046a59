type Id = string | null | undefined;

// What was made without a connection gets another id when it is sent, and so do all rows of a day that was edited. Whoever
// has it open then still knows the first one: both mean the same until the app is closed.

const firstIds = new Map<Id, string>();
const idsNow = new Map<Id, string>();

/** By which id this was known first: for telling whether two ids mean the same, and as a key that stays. */
export const firstIdOf = (id: Id): Id => firstIds.get(id) ?? id;

export function noteNewId(before: string, now: string): void {
  const first = firstIds.get(before) ?? before;
  firstIds.set(now, first);
  idsNow.set(first, now);
}

/** What is asked for by id, or by a list of ids, as it is called now. Anything else stays as it is. */
export function byIdNow(asked: unknown): unknown {
  if (Array.isArray(asked)) return asked.map(byIdNow);
  return typeof asked === "string" ? (idsNow.get(firstIdOf(asked)) ?? asked) : asked;
}
