/** Long enough that few pieces are made, short enough that a screen doesn't stand still for one. */
const PIECE = 2 ** 18;

/** A backup is an object of lists of records. A record is written in one go. */
const DEPTH = 3;

/** The compact JSON of a value, piece by piece: with a year of photos in it, one text of all would be a burden. */
export function* jsonPieces(value: unknown): Generator<string> {
  let piece = "";
  for (const part of partsOf(value, DEPTH)) {
    piece += part;
    if (piece.length < PIECE) continue;
    yield piece;
    piece = "";
  }
  yield piece;
}

function* partsOf(value: unknown, depth: number): Generator<string> {
  if (depth === 0 || typeof value !== "object" || value === null) yield JSON.stringify(value) ?? "null";
  else if (Array.isArray(value)) {
    for (const [index, item] of value.entries()) {
      yield index === 0 ? "[" : ",";
      yield* partsOf(item, depth - 1);
    }
    yield value.length === 0 ? "[]" : "]";
  } else {
    let before = "{";
    for (const [name, field] of Object.entries(value)) {
      if (field === undefined) continue;
      yield `${before}${JSON.stringify(name)}:`;
      yield* partsOf(field, depth - 1);
      before = ",";
    }
    yield before === "{" ? "{}" : "}";
  }
}
