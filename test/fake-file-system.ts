import * as fs from "node:fs";
import { tmpdir } from "node:os";
import { basename, dirname, extname, join } from "node:path";
import { fileURLToPath, pathToFileURL } from "node:url";
import { disk } from "./fake-sqlite";

// expo-file-system for tests, in a temporary folder. File times come from the test's clock.
const root = fs.mkdtempSync(join(tmpdir(), "korvane-files-"));

type Part = string | Entry;

/** Larger chunks exceed the memory that Android gives an app. */
export const LARGEST_PIECE = 4 * 2 ** 20;

export function inOnePiece<Content extends { length: number }>(content: Content): Content {
  if (content.length > LARGEST_PIECE) throw new Error("java.lang.OutOfMemoryError");
  return content;
}

const pathOf = (part: Part): string =>
  typeof part !== "string" ? part.path : part.startsWith("file:") ? fileURLToPath(part) : part;

class Entry {
  path: string;

  constructor(...parts: Part[]) {
    this.path = join(...parts.map(pathOf));
  }
  get uri() {
    return pathToFileURL(this.path).href;
  }
  get name() {
    return basename(this.path);
  }
  delete() {
    fs.rmSync(this.path, { recursive: true });
  }
}

export class Directory extends Entry {
  get exists() {
    return fs.existsSync(this.path);
  }
  create() {
    fs.mkdirSync(this.path, { recursive: true });
  }
  list(): (Directory | File)[] {
    return fs
      .readdirSync(this.path, { withFileTypes: true })
      .map((entry) => (entry.isDirectory() ? new Directory(this, entry.name) : new File(this, entry.name)));
  }
}

export class File extends Entry {
  static isKilledWhileMoving = false;
  /** Whether files to copy are streams, as some apps provide them: they have no size, and just as much is copied. */
  static isStreamed = false;

  /** Uses the global `fetch`, so that a test can simulate the network. */
  static async downloadFileAsync(address: string, file: File, options: { headers?: HeadersInit } = {}) {
    const response = await fetch(address, { headers: options.headers });
    if (!response.ok) throw new Error(`response has status: ${response.status}`);
    file.write(new Uint8Array(await response.arrayBuffer()));
    return file;
  }

  get exists() {
    return fs.existsSync(this.path);
  }
  get extension() {
    return extname(this.path);
  }
  get size() {
    return this.exists ? fs.statSync(this.path).size : 0;
  }
  get lastModified() {
    return this.exists ? fs.statSync(this.path).mtimeMs : null;
  }
  create({ intermediates = false } = {}) {
    if (intermediates) fs.mkdirSync(dirname(this.path), { recursive: true });
    this.write("");
  }
  write(content: string | Uint8Array, { append = false } = {}) {
    if (disk.isFull) throw new Error("write failed: ENOSPC (No space left on device)");
    fs.writeFileSync(this.path, inOnePiece(content), { flag: append ? "a" : "w" });
    fs.utimesSync(this.path, Date.now() / 1000, Date.now() / 1000);
  }
  async copy(target: File, { overwrite = false } = {}) {
    if (target.exists && !overwrite) throw new Error("Destination already exists");
    if (disk.isFull) throw new Error("No space left on device");
    if (File.isStreamed) fs.writeFileSync(target.path, "");
    else fs.copyFileSync(this.path, target.path);
  }
  moveSync(target: File, { overwrite = false } = {}) {
    if (target.exists && !overwrite) throw new Error("Destination already exists");
    // Not atomic, as on Android: the old file is deleted before the new one gets its name.
    if (target.exists) {
      target.delete();
      if (File.isKilledWhileMoving) throw new Error("The app was closed");
    }
    fs.renameSync(this.path, target.path);
    this.path = target.path;
  }
  open() {
    const file = fs.openSync(this.path, "r");
    return {
      readBytes: (length: number) => {
        const bytes = new Uint8Array(length);
        return inOnePiece(bytes.slice(0, fs.readSync(file, bytes)));
      },
      close: () => fs.closeSync(file),
    };
  }
  text = async () => inOnePiece(fs.readFileSync(this.path, "utf8"));
  base64 = async () => inOnePiece(fs.readFileSync(this.path, "base64"));
}

export const FileMode = { ReadOnly: "r" };

/** That of expo-file-system/legacy. */
export async function copyAsync({ from, to }: { from: string; to: string }) {
  fs.copyFileSync(pathOf(from), pathOf(to));
}

interface UploadOptions {
  headers?: HeadersInit;
  signal?: AbortSignal;
  onProgress?: (progress: { bytesSent: number; totalBytes: number }) => void;
}

export class UploadTask {
  /** Called while each chunk is in flight. */
  static onTheWay = async (): Promise<void> => undefined;

  constructor(
    readonly file: File,
    readonly address: string,
    readonly options: UploadOptions = {},
  ) {}

  /** Rejects with messages of its own, and resolves with any status code. */
  async uploadAsync() {
    const { headers, signal, onProgress } = this.options;
    const totalBytes = this.file.size;
    for (let bytesSent = 0; bytesSent < totalBytes; bytesSent += 2 ** 20) {
      await UploadTask.onTheWay();
      if (signal?.aborted) throw new Error("The operation was aborted.");
      onProgress?.({ bytesSent, totalBytes });
    }
    try {
      const body = fs.readFileSync(this.file.path);
      const response = await fetch(this.address, { method: "POST", headers, body });
      return { status: response.status, body: await response.text(), headers: {} };
    } catch (error) {
      throw new Error(`Unable to upload a file: ${(error as Error).message}`);
    }
  }
}

export class DownloadTask {
  constructor(
    readonly address: string,
    readonly file: File,
    readonly options: { headers?: HeadersInit } = {},
  ) {}

  /** Writes while it downloads, so a failure leaves a part of the file. */
  async downloadAsync() {
    const response = await fetch(this.address, this.options).catch((error) => {
      throw new Error(`Unable to download a file: ${error.message}`);
    });
    if (!response.ok) throw new Error(`Unable to download a file: HTTP ${response.status}`);
    this.file.create({ intermediates: true });
    for await (const chunk of response.body ?? []) this.file.write(chunk, { append: true });
    return this.file;
  }
}

export const Paths = {
  cache: new Directory(root, "cache"),
  document: new Directory(root, "document"),
};
Paths.cache.create();
Paths.document.create();
