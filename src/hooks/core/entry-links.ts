import type { OutboxEntry } from "@/data/device/outbox";

// Entries name each other by their ids: a photo its measurement, a tick its meal. Ids are random, so wherever one stands
// in a body, it means that entry.

type Entry = Pick<OutboxEntry, "id" | "body" | "after">;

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

/** An entry with all that hang on it, directly or through another. */
function withAllOn<One extends Entry>(
  id: string,
  entries: readonly One[],
  hangsOn: (entry: One, ids: ReadonlySet<string>) => string[],
): One[] {
  const found = new Set([id]);
  for (const entry of entries) if (hangsOn(entry, found).length > 0) found.add(entry.id);
  return entries.filter((entry) => found.has(entry.id));
}

/** An entry with all that wait for it. */
export const withAllThatNeed = <One extends Entry>(id: string, entries: readonly One[]): One[] =>
  withAllOn(id, entries, awaitedBy);

/** An entry with all that name it: those that only come after it can do without. */
export const withAllThatName = <One extends Entry>(id: string, entries: readonly One[]): One[] =>
  withAllOn(id, entries, ({ body }, ids) => namedIn(body, ids));
