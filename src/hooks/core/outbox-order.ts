import type { OutboxEntry } from "@/data/device/outbox";

/** After so many refusals an entry waits until somebody asks for it. */
export const TRIES = 3;
/** So long an entry rests whose answer hasn't come. */
export const REST_MS = 60_000;

/** Whether a rest still lasts. One that would last longer than it may was begun before the clock was set back. */
export const isResting = (until: number, longest: number, now: number): boolean =>
  until > now && until - now <= longest;

type Entry = Pick<OutboxEntry, "id" | "body" | "after" | "attempts" | "notes">;

/** Every text in a body, wherever it stands. Ids are random, so one that names an entry means that entry. */
function* textsIn(value: unknown): Generator<string> {
  if (typeof value === "string") yield value;
  else if (typeof value === "object" && value !== null)
    for (const part of Object.values(value)) yield* textsIn(part);
}

/** Those of the ids that a body names. */
export const namedIn = (body: unknown, ids: ReadonlySet<string>): string[] =>
  [...textsIn(body)].filter((text) => ids.has(text));

/** The body with other ids in the place of those that are known. */
export function withIdsReplaced<Body>(body: Body, idFor: (id: string) => string | null | undefined): Body {
  const replaced = (value: unknown): unknown => {
    if (typeof value === "string") return idFor(value) ?? value;
    if (Array.isArray(value)) return value.map(replaced);
    if (typeof value !== "object" || value === null) return value;
    return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, replaced(part)]));
  };
  return replaced(body) as Body;
}

/** Those of the ids that an entry waits for: what its body names, and what it only comes after. */
export const awaitedBy = ({ body, after = [] }: Entry, ids: ReadonlySet<string>): string[] => [
  ...namedIn(body, ids),
  ...after.filter((id) => ids.has(id)),
];

/**
 * An entry with all that leave the queue together with it, directly or through another. With a refused one leaves all
 * that waits for it; with one whose record was deleted unsent only what names it.
 */
export function withAllThatGo(id: string, entries: readonly Entry[], isRefused: boolean): string[] {
  const found = new Set([id]);
  for (const entry of entries) {
    const held = isRefused ? awaitedBy(entry, found) : namedIn(entry.body, found);
    if (held.length > 0) found.add(entry.id);
  }
  return [...found];
}

interface Question<E> {
  things: (entry: E) => string[];
  /** The total or list that an entry changes a part of. */
  total: (entry: E) => string | null;
  /** Whether this sender takes the entry at all. */
  mine: (entry: E) => boolean;
  /** Whether it has to wait for a later pass. */
  pauses: (entry: E) => boolean;
  /** Whether it was refused too often, and waits for somebody to ask for it. Then it holds up nothing newer. */
  isLeft: (entry: E) => boolean;
  now: number;
  /** Tried in this pass already. */
  done: ReadonlySet<string>;
}

/** The oldest entry that may go now: nothing older changes the same thing, and what it waits for has arrived. */
export function nextToSend<E extends Entry>(
  entries: readonly E[],
  { things, total, mine, pauses, isLeft, now, done }: Question<E>,
): E | null {
  const unsent = new Set(entries.map(({ id }) => id));
  const rests = (entry: E) => isResting(entry.notes?.restUntil ?? 0, REST_MS, now);
  // An entry rests because its last try may still arrive, and would then overwrite a total that another entry has formed
  // meanwhile. So all others of that total wait, older ones too.
  const held = new Set(
    entries.filter((entry) => mine(entry) && rests(entry)).flatMap((one) => total(one) ?? []),
  );
  for (const entry of entries) {
    if (!mine(entry)) continue;
    if (isLeft(entry) && !rests(entry)) continue;
    const waits =
      rests(entry) ||
      pauses(entry) ||
      done.has(entry.id) ||
      [...things(entry), total(entry) ?? ""].some((thing) => held.has(thing)) ||
      awaitedBy(entry, unsent).length > 0;
    if (!waits) return entry;
    for (const thing of things(entry)) held.add(thing);
  }
  return null;
}
