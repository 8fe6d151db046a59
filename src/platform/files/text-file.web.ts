import { jobProgress } from "../job-progress";
import { blobOf, decodedPieces } from "./blob-text";
import type { LongText, Pieces, Sending } from "./long-text";

/** Uploads `content`, or downloads without it. Unlike `fetch`, an old-style request reports its progress. */
function send(
  address: string,
  { headers, signal, onMoved }: Sending,
  content?: Blob,
): Promise<{ status: number; response: Blob }> {
  const request = new XMLHttpRequest();
  signal.addEventListener("abort", () => request.abort());
  return new Promise((resolve, reject) => {
    request.open(content ? "POST" : "GET", address);
    request.responseType = "blob";
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    (content ? request.upload : request).onprogress = ({ loaded, total }) => {
      // A compressed or streamed response has no known length.
      jobProgress.set(total > 0 ? loaded / total : 0);
      onMoved();
    };
    request.onload = () => resolve(request);
    request.onerror = reject;
    request.onabort = reject;
    request.send(content);
  });
}

/** A text that may be too long for one string. Browsers keep it outside the page's memory. */
export class TextFile implements LongText {
  static readonly idleTimeoutMs: number = 60_000;

  constructor(private readonly content: Blob) {}

  static pack = async (pieces: Pieces): Promise<TextFile> => new TextFile(await blobOf(pieces));

  static async download(address: string, sending: Sending): Promise<TextFile> {
    const { status, response } = await send(address, sending);
    if (status !== 200) throw new Error(`HTTP ${status}`);
    return new TextFile(response);
  }

  pieces = (): AsyncGenerator<string> =>
    decodedPieces(this.content.size, (from, to) => this.content.slice(from, to).arrayBuffer());

  async post(address: string, sending: Sending): Promise<{ status: number; body: string }> {
    const { status, response } = await send(address, sending, this.content);
    return { status, body: await response.text() };
  }

  discard(): void {}
}
