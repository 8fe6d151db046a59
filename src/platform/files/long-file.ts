import { type File, FileMode } from "expo-file-system";
import { yieldToEventLoop } from "../yield-to-event-loop";

// Files that may contain many photos are written and read in pieces: each passes through the memory that Android gives
// an app, where a year of photos doesn't fit.

export type Pieces = Iterable<string> | AsyncIterable<string>;

const PIECE = 2 ** 20;

/** Creates a file with a text. */
export async function writePieces(file: File, pieces: Pieces): Promise<void> {
  file.create({ intermediates: true });
  for await (const piece of pieces) {
    file.write(piece, { append: true });
    await yieldToEventLoop();
  }
}

/** The whole text of a file. */
export async function readLongFile(file: File): Promise<string> {
  const handle = file.open(FileMode.ReadOnly);
  const decoder = new TextDecoder();
  const texts: string[] = [];
  try {
    for (let bytes = handle.readBytes(PIECE); bytes.length > 0; bytes = handle.readBytes(PIECE)) {
      texts.push(decoder.decode(bytes, { stream: true }));
      await yieldToEventLoop();
    }
  } finally {
    handle.close();
  }
  return texts.join("") + decoder.decode();
}
