import { jobProgress } from "../job-progress";
import { yieldToEventLoop } from "../yield-to-event-loop";
import type { Pieces } from "./long-text";

const PIECE = 2 ** 20;

/** The content of a blob as base64 text. */
export const base64OfBlob = (content: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).replace(/^[^,]*,/, ""));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(content);
  });

/** A blob with a text that may be too long for one string. */
export async function blobOf(pieces: Pieces): Promise<Blob> {
  const parts: Blob[] = [];
  for await (const piece of pieces) {
    parts.push(new Blob([piece]));
    await yieldToEventLoop();
  }
  return new Blob(parts);
}

/** Decodes a text in pieces; `slice` returns the bytes of one. */
export async function* decodedPieces(
  size: number,
  slice: (from: number, to: number) => BufferSource | Promise<BufferSource>,
  decoder = new TextDecoder(),
): AsyncGenerator<string> {
  for (let from = 0; from < size; from += PIECE) {
    jobProgress.set(from / size);
    yield decoder.decode(await slice(from, from + PIECE), { stream: true });
    await yieldToEventLoop();
  }
  yield decoder.decode();
}
