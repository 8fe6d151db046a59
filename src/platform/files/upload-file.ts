import { File, Paths, UploadTask } from "expo-file-system";
import { randomId } from "../random";
import { type Pieces, writePieces } from "./long-file";

interface Sending {
  headers: Record<string, string>;
  credentials: RequestCredentials;
  signal: AbortSignal;
  /** Called whenever a part has been sent. */
  onMoved: () => void;
}

/** A long text for the server. It is uploaded from a file, so that it doesn't pass through the app's memory again. */
export class UploadFile {
  /** How long an upload may make no progress before the connection counts as lost. */
  static readonly idleTimeoutMs: number = 60_000;

  private constructor(private readonly file: File) {}

  static async pack(pieces: Pieces): Promise<UploadFile> {
    const upload = new UploadFile(new File(Paths.cache, "parcels", randomId("parcel")));
    try {
      await writePieces(upload.file, pieces);
      return upload;
    } catch (error) {
      upload.discard();
      throw error;
    }
  }

  async post(
    address: string,
    { headers, signal, onMoved }: Sending,
  ): Promise<{ status: number; body: string }> {
    return new UploadTask(this.file, address, { headers, signal, onProgress: onMoved }).uploadAsync();
  }

  discard(): void {
    if (this.file.exists) this.file.delete();
  }
}
