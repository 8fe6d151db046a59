/** The longest text that is kept whole in the journal, and in the records of long bodies. */
export const LONGEST_TEXT = 4000;

/** The bytes of a request's body, or null if there are more than `limit`. */
export async function bytesOf(
  body: ReadableStream<Uint8Array> | null,
  limit = Number.POSITIVE_INFINITY,
): Promise<Buffer | null> {
  const reader = body?.getReader();
  const parts: Uint8Array[] = [];
  let size = 0;
  for (let part = await reader?.read(); part?.value; part = await reader?.read()) {
    size += part.value.length;
    if (size > limit) {
      // Not awaited: for a clone, it waits until the original is cancelled, too.
      void reader?.cancel();
      return null;
    }
    parts.push(part.value);
  }
  return Buffer.concat(parts, size);
}

/** JSON in which a note replaces each long text: as a whole, it may be longer than a string can be in Node. */
export function withoutLongTexts(json: Buffer): string {
  const parts: string[] = [];
  let copied = 0;
  for (let start = json.indexOf('"'); start >= 0; ) {
    const end = endOfText(json, start);
    if (end - start > LONGEST_TEXT) {
      parts.push(json.toString("utf8", copied, start + 1), `(${end - start - 1} bytes)`);
      copied = end;
    }
    start = json.indexOf('"', end + 1);
  }
  return parts.join("") + json.toString("utf8", copied);
}

/** Where the text that begins at `start` has its closing quote; the end of the JSON if it has none. */
function endOfText(json: Buffer, start: number): number {
  let end = start;
  let backslashes: number;
  do {
    end = json.indexOf('"', end + 1);
    if (end < 0) return json.length;
    for (backslashes = 0; json[end - 1 - backslashes] === 0x5c; ) backslashes += 1;
  } while (backslashes % 2 === 1);
  return end;
}
