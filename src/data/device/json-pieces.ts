import { isObject } from "@/domain/values";

// With years of photos, the JSON of a backup is longer than a string may be, and than a phone's memory. So it is written
// and parsed in pieces.

/** Large enough to make few pieces, small enough not to block the screen. */
const PIECE = 2 ** 18;

/** A backup is an object of lists of records. A record is written in one go. */
const DEPTH = 3;

/** The JSON of a value in pieces. An async iterable is written as a list. */
export async function* jsonPieces(value: unknown, indent = ""): AsyncGenerator<string> {
  let piece = "";
  for await (const part of partsOf(value, { depth: DEPTH, indent, line: indent && "\n" })) {
    piece += part;
    if (piece.length < PIECE) continue;
    yield piece;
    piece = "";
  }
  yield piece;
}

interface Place {
  depth: number;
  indent: string;
  /** What begins a new line there; nothing in compact JSON. */
  line: string;
}

export const isList = (value: unknown): value is Iterable<unknown> | AsyncIterable<unknown> =>
  Array.isArray(value) || (isObject(value) && Symbol.asyncIterator in value);

async function* partsOf(value: unknown, { depth, indent, line }: Place): AsyncGenerator<string> {
  const inside = { depth: depth - 1, indent, line: line && line + indent };
  if (depth === 0 || typeof value !== "object" || value === null) {
    const text = JSON.stringify(value, null, indent) ?? "null";
    yield line ? text.replaceAll("\n", line) : text;
  } else if (isList(value)) {
    let before = "[";
    for await (const item of value) {
      yield before + inside.line;
      yield* partsOf(item, inside);
      before = ",";
    }
    yield before === "[" ? "[]" : `${line}]`;
  } else {
    let before = "{";
    for (const [name, field] of Object.entries(value)) {
      if (field === undefined) continue;
      yield `${before}${inside.line}${JSON.stringify(name)}:${line && " "}`;
      yield* partsOf(field, inside);
      before = ",";
    }
    yield before === "{" ? "{}" : `${line}}`;
  }
}

/** An object in a list, with the name of the list. */
export interface Listed {
  list: string;
  item: unknown;
}

const STRUCTURE = /["[\]{}]/g;

/** Longer than any photo. Without a limit, the rest of a damaged text would fill the memory. */
const LONGEST = 2 ** 26;

/** Of a list, with what stands between it and the bracket. */
const LONGEST_NAME = 100;

/** Where the string ends whose content begins at `from`; -1 if that is in a later piece. */
function endOfString(text: string, from: number): number {
  for (let quote = text.indexOf('"', from); quote >= 0; quote = text.indexOf('"', quote + 1)) {
    let first = quote;
    while (text[first - 1] === "\\") first--;
    if ((quote - first) % 2 === 0) return quote + 1;
  }
  return -1;
}

/** The next bracket, or string as a whole; null if it ends in a later piece. */
function nextToken(text: string, from: number) {
  STRUCTURE.lastIndex = from;
  const found = STRUCTURE.exec(text);
  if (!found) return null;
  const [sign] = found;
  const end = sign === '"' ? endOfString(text, found.index + 1) : found.index + 1;
  return end < 0 ? null : { sign, start: found.index, end };
}

/**
 * Parses the objects in the lists of a JSON text one by one. Returns the rest of the text, in which each object is
 * replaced by its number, as `{"at":0}`. Each bracket is looked at only once: a wrong file may have millions of them.
 */
export async function* objectsIn(pieces: AsyncIterable<string>): AsyncGenerator<Listed, string> {
  let [text, rest, list] = ["", "", ""];
  /** The brackets that are open around the objects. */
  let around = "";
  /** How many are open within an object. */
  let depth = 0;
  let count = 0;
  /** Where the part begins that is neither parsed nor in `rest`, and how far it has been searched. */
  let [from, at] = [0, 0];
  for await (const piece of pieces) {
    text = text.slice(from) + piece;
    [from, at] = [0, at - from];
    for (let token = nextToken(text, at); token; token = nextToken(text, at)) {
      const { sign, start, end } = token;
      at = end;
      if (sign === '"') continue;
      const opens = sign === "{" || sign === "[";
      if (depth > 0) {
        depth += opens ? 1 : -1;
        if (depth > 0) continue;
        const item = JSON.parse(text.slice(from, end));
        from = end;
        rest += `{"at":${count++}}`;
        yield { list, item };
      } else if (sign === "{" && around.endsWith("[")) {
        rest += text.slice(from, start);
        from = start;
        depth = 1;
      } else {
        around = opens ? around + sign : around.slice(0, -1);
        const before = text.slice(Math.max(from, end - LONGEST_NAME), end);
        if (opens) list = /"([^"]*)"\s*:\s*\[$/.exec(before)?.[1] ?? "";
      }
    }
    if (text.length - from + rest.length > LONGEST) throw new SyntaxError("A string or an object has no end");
  }
  return rest + text.slice(from);
}

/** Parses a JSON text. Of each object in a list, the result has what `keep` returns. */
export async function parsePieces(
  pieces: AsyncIterable<string>,
  keep: (listed: Listed) => unknown,
): Promise<unknown> {
  const objects = objectsIn(pieces);
  const kept: unknown[] = [];
  let next = await objects.next();
  for (; !next.done; next = await objects.next()) kept.push(keep(next.value));
  return JSON.parse(next.value, function (this: unknown, _name, value) {
    return Array.isArray(this) && typeof value?.at === "number" ? kept[value.at] : value;
  });
}
