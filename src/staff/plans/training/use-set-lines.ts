import { useState } from "react";

type Lines = ReadonlyMap<string, number>;

/**
 * A set with a new id takes the line of one whose id has gone. If several ids change at once, they are matched in
 * order.
 */
function followSets(before: Lines, ids: readonly string[]): Lines {
  const gone = [...before].flatMap(([id, line]) => (ids.includes(id) ? [] : line));
  let last = Math.max(0, ...before.values());
  const lineOf = (id: string) => before.get(id) ?? gone.shift() ?? ++last;
  return new Map(ids.map((id) => [id, lineOf(id)]));
}

/** Returns the line of a set: a stable key when the server changes its id, or when another set is deleted. */
export function useSetLines(ids: readonly string[]): (id: string) => number {
  const [followed, setFollowed] = useState<Lines>(new Map());
  const lines = followSets(followed, ids);
  const isSame = [...lines.keys()].join() === [...followed.keys()].join();
  if (!isSame) setFollowed(lines);
  return (id) => lines.get(id) ?? 0;
}
