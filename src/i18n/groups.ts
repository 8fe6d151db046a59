import type { Dictionary } from "./dictionaries";

interface Group {
  [name: string]: Group | Dictionary[string];
}

const trees = new WeakMap<Dictionary, Group>();

/** The texts below a key, as a tree. It is built for the first key without a text; most runs never need it. */
export function groupOf(texts: Dictionary, key: string): unknown {
  const tree = trees.get(texts) ?? treeOf(texts);
  trees.set(texts, tree);
  let place: Group[string] | undefined = tree;
  for (const name of key.split(".")) {
    if (!isGroup(place) || !Object.hasOwn(place, name)) return undefined;
    place = place[name];
  }
  return place;
}

const isGroup = (place: Group[string] | undefined): place is Group =>
  typeof place === "object" && !Array.isArray(place);

function treeOf(texts: Dictionary): Group {
  const tree: Group = {};
  for (const [key, text] of Object.entries(texts)) {
    const names = key.split(".");
    const last = names.pop() ?? "";
    let place = tree;
    for (const name of names) {
      const known = place[name];
      const next = isGroup(known) ? known : {};
      place[name] = next;
      place = next;
    }
    place[last] = text;
  }
  return tree;
}
