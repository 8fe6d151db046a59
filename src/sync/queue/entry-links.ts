import type { OutboxEntry } from "@/data/device/outbox";

// Dependencies between entries: a photo's body contains its measurement's id, a tick's its meal's. Ids are random, so
// any match in a body is a reference.

type Entry = Pick<OutboxEntry, "id" | "body" | "after">;

function* textsIn(value: unknown): Generator<string> {
  if (typeof value === "string") yield value;
  else if (typeof value === "object" && value !== null)
    for (const part of Object.values(value)) yield* textsIn(part);
}

/** The given ids that a body refers to. */
export const referencedIds = (body: unknown, ids: ReadonlySet<string>): string[] =>
  [...textsIn(body)].filter((text) => ids.has(text));

/** Replaces the ids in a body for which `idFor` has another. */
export function withIdsReplaced<Body>(body: Body, idFor: (id: string) => string | null | undefined): Body {
  const replaced = (value: unknown): unknown => {
    if (typeof value === "string") return idFor(value) ?? value;
    if (Array.isArray(value)) return value.map(replaced);
    if (typeof value !== "object" || value === null) return value;
    return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, replaced(part)]));
  };
  return replaced(body) as Body;
}

/** The given ids that an entry depends on: references in its body, and entries it must follow. */
export const dependencyIds = ({ body, after = [] }: Entry, ids: ReadonlySet<string>): string[] => [
  ...referencedIds(body, ids),
  ...after.filter((id) => ids.has(id)),
];

/** An entry with its dependents, direct and transitive. */
function withAllLinked<One extends Entry>(
  id: string,
  entries: readonly One[],
  linksOf: (entry: One, ids: ReadonlySet<string>) => string[],
): One[] {
  const found = new Set([id]);
  for (const entry of entries) if (linksOf(entry, found).length > 0) found.add(entry.id);
  return entries.filter((entry) => found.has(entry.id));
}

/** An entry with all that depend on it. */
export const withDependents = <One extends Entry>(id: string, entries: readonly One[]): One[] =>
  withAllLinked(id, entries, dependencyIds);

/** An entry with all that refer to it; those that must only follow it don't need it. */
export const withReferrers = <One extends Entry>(id: string, entries: readonly One[]): One[] =>
  withAllLinked(id, entries, ({ body }, ids) => referencedIds(body, ids));
