/** What a long text is written from. */
export type Pieces = Iterable<string> | AsyncIterable<string>;

/** A text that may be too long for memory. It is read in pieces, each time from its beginning. */
export interface LongText {
  pieces: () => AsyncIterable<string>;
}

/** How a text is uploaded or downloaded. */
export interface Sending {
  headers: Record<string, string>;
  signal: AbortSignal;
  /** Called whenever a part has arrived. */
  onMoved: () => void;
}
