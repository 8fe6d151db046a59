import { type File, FileMode } from "expo-file-system";
import { breath } from "./breath";

// What may hold many photos goes to and from a file piece by piece: each crosses the memory that Android gives an app, and
// a year of photos in one piece has no room there.

export type Pieces = Iterable<string> | AsyncIterable<string>;

const PIECE = 2 ** 20;

/** Makes a file of a text. */
export async function writePieces(file: File, pieces: Pieces): Promise<void> {
  file.create({ intermediates: true });
  for await (const piece of pieces) {
    file.write(piece, { append: true });
    await breath();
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
      await breath();
    }
  } finally {
    handle.close();
  }
  return texts.join("") + decoder.decode();
}
