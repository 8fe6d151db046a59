/** Large enough to make few pieces, small enough not to block the screen. */
const PIECE = 2 ** 18;

/** A backup is an object of lists of records. A record is written in one go. */
const DEPTH = 3;

/** The JSON of a value in pieces: with a year of photos, a single string would need too much memory. */
export function* jsonPieces(value: unknown, indent = ""): Generator<string> {
  let piece = "";
  for (const part of partsOf(value, { depth: DEPTH, indent, line: indent && "\n" })) {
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

function* partsOf(value: unknown, { depth, indent, line }: Place): Generator<string> {
  const inside = { depth: depth - 1, indent, line: line && line + indent };
  if (depth === 0 || typeof value !== "object" || value === null) {
    const text = JSON.stringify(value, null, indent) ?? "null";
    yield line ? text.replaceAll("\n", line) : text;
  } else if (Array.isArray(value)) {
    for (const [index, item] of value.entries()) {
      yield (index === 0 ? "[" : ",") + inside.line;
      yield* partsOf(item, inside);
    }
    yield value.length === 0 ? "[]" : `${line}]`;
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
