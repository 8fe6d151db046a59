import { jobProgress } from "../job-progress";
import { blobOf, piecesOfBlob } from "./blob-text";
import type { LongText, Pieces, Sending } from "./long-text";

/** A text that may be too long for one string. Browsers keep it outside the page's memory. */
export class TextFile implements LongText {
  static readonly idleTimeoutMs: number = 60_000;

  constructor(private readonly content: Blob) {}

  static pack = async (pieces: Pieces): Promise<TextFile> => new TextFile(await blobOf(pieces));

  static async download(
    address: string,
    { headers, credentials }: Pick<Sending, "headers" | "credentials">,
  ): Promise<TextFile> {
    const response = await fetch(address, { headers, credentials });
    if (!response.ok) throw new Error(`HTTP ${response.status}`);
    return new TextFile(await response.blob());
  }

  pieces = (): AsyncGenerator<string> => piecesOfBlob(this.content);

  /** Unlike `fetch`, an old-style request reports its progress. */
  post(address: string, { headers, signal, onMoved }: Sending): Promise<{ status: number; body: string }> {
    const request = new XMLHttpRequest();
    signal.addEventListener("abort", () => request.abort());
    return new Promise((resolve, reject) => {
      request.open("POST", address);
      for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
      request.upload.onprogress = ({ loaded, total }) => {
        jobProgress.set(loaded / total);
        onMoved();
      };
      request.onload = () => resolve({ status: request.status, body: request.responseText });
      request.onerror = reject;
      request.onabort = reject;
      request.send(this.content);
    });
  }

  discard(): void {}
}
