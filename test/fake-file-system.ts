import * as fs from "node:fs";
import { tmpdir } from "node:os";
import { basename, extname, join } from "node:path";
import { fileURLToPath, pathToFileURL } from "node:url";

// expo-file-system for tests, on a folder of this machine. Files bear the time of the test's clock.
const root = fs.mkdtempSync(join(tmpdir(), "korvane-files-"));
process.on("exit", () => fs.rmSync(root, { recursive: true, force: true }));

type Part = string | Entry;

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

  /** Through the test's own `fetch`, so that a test says what the network does. */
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
  create() {
    this.write("");
  }
  write(content: string | Uint8Array) {
    fs.writeFileSync(this.path, content);
    fs.utimesSync(this.path, Date.now() / 1000, Date.now() / 1000);
  }
  moveSync(target: File, { overwrite = false } = {}) {
    if (target.exists && !overwrite) throw new Error("Destination already exists");
    // As on Android the old file is gone before the new one has its name.
    if (target.exists) {
      target.delete();
      if (File.isKilledWhileMoving) throw new Error("The app was closed");
    }
    fs.renameSync(this.path, target.path);
    this.path = target.path;
  }
  text = async () => fs.readFileSync(this.path, "utf8");
  base64 = async () => fs.readFileSync(this.path, "base64");
}

export const Paths = {
  cache: new Directory(root, "cache"),
  document: new Directory(root, "document"),
};
Paths.cache.create();
Paths.document.create();
