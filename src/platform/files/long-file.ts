import { type File, FileMode } from "expo-file-system";
import { jobProgress } from "../job-progress";
import { yieldToEventLoop } from "../yield-to-event-loop";
import type { Pieces } from "./long-text";

// Files that may contain many photos are written and read in pieces: each passes through the memory that Android gives
// an app, where a year of photos doesn't fit.

const PIECE = 2 ** 20;

/** Creates a file with a text. */
export async function writePieces(file: File, pieces: Pieces): Promise<void> {
  file.create({ intermediates: true });
  for await (const piece of pieces) {
    file.write(piece, { append: true });
    await yieldToEventLoop();
  }
}

export async function* readPieces(file: File): AsyncGenerator<string> {
  const handle = file.open(FileMode.ReadOnly);
  const decoder = new TextDecoder();
  const { size } = file;
  let read = 0;
  try {
    for (let bytes = handle.readBytes(PIECE); bytes.length > 0; bytes = handle.readBytes(PIECE)) {
      read += bytes.length;
      jobProgress.set(read / size);
      yield decoder.decode(bytes, { stream: true });
      await yieldToEventLoop();
    }
    yield decoder.decode();
  } finally {
    handle.close();
  }
}
