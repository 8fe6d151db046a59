import type { Pieces } from "./long-file";

interface Sending {
  headers: Record<string, string>;
  credentials: RequestCredentials;
  signal: AbortSignal;
  onMoved: () => void;
}

/** A long text for the server. Browsers report no progress of an upload, so the timeout applies to all of it. */
export class UploadFile {
  static readonly idleTimeoutMs: number = 90_000;

  private constructor(private readonly content: Blob) {}

  static async pack(pieces: Pieces): Promise<UploadFile> {
    const parts: string[] = [];
    for await (const piece of pieces) parts.push(piece);
    return new UploadFile(new Blob(parts));
  }

  async post(
    address: string,
    { headers, credentials, signal }: Sending,
  ): Promise<{ status: number; body: string }> {
    const response = await fetch(address, {
      method: "POST",
      headers,
      credentials,
      signal,
      body: this.content,
    });
    return { status: response.status, body: await response.text() };
  }

  discard(): void {}
}
