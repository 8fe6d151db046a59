import { File, Paths, UploadTask } from "expo-file-system";
import { type Pieces, writePieces } from "./long-file";
import { randomId } from "./random";

interface Sending {
  headers: Record<string, string>;
  credentials: RequestCredentials;
  signal: AbortSignal;
  /** Hears whenever some of it has gone. */
  onMoved: () => void;
}

/** A long text for the server. It lies in a file, and goes from there without passing through the app once more. */
export class Parcel {
  /** So long nothing may move before the connection counts as lost. */
  static readonly patienceMs: number = 60_000;

  private constructor(private readonly file: File) {}

  static async pack(pieces: Pieces): Promise<Parcel> {
    const parcel = new Parcel(new File(Paths.cache, "parcels", randomId("parcel")));
    try {
      await writePieces(parcel.file, pieces);
      return parcel;
    } catch (error) {
      parcel.discard();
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
