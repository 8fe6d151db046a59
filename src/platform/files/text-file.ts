import {
  type DownloadProgress,
  DownloadTask,
  File,
  Paths,
  type UploadProgress,
  UploadTask,
} from "expo-file-system";
import { jobProgress } from "../job-progress";
import { randomId } from "../random";
import { readPieces, writePieces } from "./long-file";
import type { LongText, Pieces, Sending } from "./long-text";

/**
 * A text that may be too long for the app's memory, in a temporary file. It is uploaded and downloaded without passing
 * through the app.
 */
export class TextFile implements LongText {
  /** How long an upload or download may make no progress before the connection counts as lost. */
  static readonly idleTimeoutMs: number = 60_000;

  private readonly file = new File(Paths.cache, "parcels", randomId("parcel"));

  private static async fill(write: (file: File) => Promise<unknown>): Promise<TextFile> {
    const text = new TextFile();
    try {
      await write(text.file);
      return text;
    } catch (error) {
      text.discard();
      throw error;
    }
  }

  static pack = (pieces: Pieces): Promise<TextFile> => TextFile.fill((file) => writePieces(file, pieces));

  /** A copy of a file that another app provides. */
  static copyOf = (address: string): Promise<TextFile> =>
    TextFile.fill(async (file) => {
      file.create({ intermediates: true });
      await new File(address).copy(file, { overwrite: true });
      if (file.size > 0) return;
      // Some apps, like those of clouds, provide a stream. It has no size, so `copy` takes it for an empty file. The older
      // function reads it to its end, but blocks the queue of all native modules meanwhile.
      const { copyAsync } = await import("expo-file-system/legacy");
      await copyAsync({ from: address, to: file.uri });
    });

  /** Fails with the same error for every refusal. */
  static download = (address: string, { headers, signal, onMoved }: Sending): Promise<TextFile> =>
    TextFile.fill((file) => {
      const onProgress = ({ bytesWritten, totalBytes }: DownloadProgress) => {
        jobProgress.set(Math.max(0, bytesWritten / totalBytes));
        onMoved();
      };
      return new DownloadTask(address, file, { headers, signal, onProgress }).downloadAsync();
    });

  /** Reads the text, each time from its beginning. */
  pieces = (): AsyncGenerator<string> => readPieces(this.file);

  async post(
    address: string,
    { headers, signal, onMoved }: Sending,
  ): Promise<{ status: number; body: string }> {
    const onProgress = ({ bytesSent, totalBytes }: UploadProgress) => {
      jobProgress.set(bytesSent / totalBytes);
      onMoved();
    };
    return new UploadTask(this.file, address, { headers, signal, onProgress }).uploadAsync();
  }

  discard(): void {
    if (this.file.exists) this.file.delete();
  }
}
