import { useState } from "react";

type Lines = ReadonlyMap<string, number>;

/** A set that has got another id takes the line of the one that has gone. Several get new ones at once, in their order. */
function followSets(before: Lines, ids: readonly string[]): Lines {
  const gone = [...before].flatMap(([id, line]) => (ids.includes(id) ? [] : line));
  let last = Math.max(0, ...before.values());
  const lineOf = (id: string) => before.get(id) ?? gone.shift() ?? ++last;
  return new Map(ids.map((id) => [id, lineOf(id)]));
}

/** Tells the line of a set, which stays its own when the server names the set anew, or another set is deleted. */
export function useSetLines(ids: readonly string[]): (id: string) => number {
  const [followed, setFollowed] = useState<Lines>(new Map());
  const lines = followSets(followed, ids);
  const isSame = [...lines.keys()].join() === [...followed.keys()].join();
  if (!isSame) setFollowed(lines);
  return (id) => lines.get(id) ?? 0;
}
