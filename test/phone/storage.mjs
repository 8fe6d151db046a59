// What stays on the phone when the app is closed: settings, the key store, files and SQLite databases.
import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from "node:fs";
import { basename, dirname, join } from "node:path";
import Database from "better-sqlite3";

/** Texts by name, stored in a JSON file. */
export class Store {
  #file;
  #values;

  constructor(folder, name) {
    mkdirSync(folder, { recursive: true });
    this.#file = join(folder, `${name}.json`);
    this.#values = existsSync(this.#file) ? JSON.parse(readFileSync(this.#file, "utf8")) : {};
  }

  get = (name) => this.#values[name] ?? null;

  set(name, value) {
    this.#values[name] = value;
    writeFileSync(this.#file, JSON.stringify(this.#values));
  }

  delete = (name) => this.set(name, undefined);
}

export class Files {
  constructor(folder) {
    this.folder = join(folder, "files");
  }

  path(uri) {
    return join(this.folder, decodeURIComponent(String(uri).replace(/^file:\/\//, "")));
  }

  exists = (uri) => existsSync(this.path(uri));
  isFolder = (uri) => this.exists(uri) && statSync(this.path(uri)).isDirectory();
  size = (uri) => (this.exists(uri) ? statSync(this.path(uri)).size : null);
  read = (uri) => readFileSync(this.path(uri));
  names = (uri) => (this.exists(uri) ? readdirSync(this.path(uri)) : []);
  delete = (uri) => rmSync(this.path(uri), { recursive: true });
  makeFolder = (uri) => void mkdirSync(this.path(uri), { recursive: true });

  write(uri, content, { append = false } = {}) {
    this.makeFolder(dirname(uri));
    writeFileSync(this.path(uri), content, { flag: append ? "a" : "w" });
  }

  move(uri, target) {
    renameSync(this.path(uri), this.path(target));
  }

  copyIn(file, uri) {
    this.makeFolder(dirname(uri));
    copyFileSync(file, this.path(uri));
    return uri;
  }
}

/** The classes of expo-sqlite's native module, over databases in the phone's folder. */
export function sqliteClasses({ SharedObject }, phone) {
  const folder = join(phone.folder, "databases");

  class NativeDatabase extends SharedObject {
    constructor(path) {
      super();
      this.databasePath = path;
    }
    initSync() {
      mkdirSync(folder, { recursive: true });
      // "Unsafe" means that writes are allowed while a query is being read, as on a phone.
      this.database ??= new Database(join(folder, basename(this.databasePath))).unsafeMode();
    }
    closeSync() {
      this.database.close();
    }
    execSync(sql) {
      this.database.exec(sql);
    }
    isInTransactionSync() {
      return this.database.inTransaction;
    }
    prepareSync(statement, sql) {
      statement.prepared = this.database.prepare(sql);
    }
  }

  class NativeStatement extends SharedObject {
    runSync(_database, parameters, blobs, isList) {
      const values = { ...parameters };
      for (const name in blobs) values[name] = Buffer.from(blobs[name]);
      for (const name in values) if (typeof values[name] === "boolean") values[name] = Number(values[name]);
      const names = Object.keys(values);
      const named = () => [
        Object.fromEntries(names.map((name) => [name.replace(/^[:@$]/, ""), values[name]])),
      ];
      const listed = () => names.sort((one, other) => one - other).map((name) => values[name]);
      const bound = isList ? listed() : names.length ? named() : [];
      this.resetSync();
      if (!this.prepared.reader) {
        const { lastInsertRowid, changes } = this.prepared.run(...bound);
        return { lastInsertRowId: Number(lastInsertRowid), changes, firstRowValues: [] };
      }
      // Returns only the first row. The cursor stays open for the rest, and writes may come in between.
      this.cursor = this.prepared.raw(true).iterate(...bound);
      return { lastInsertRowId: 0, changes: 0, firstRowValues: this.stepSync() ?? [] };
    }
    stepSync() {
      return this.cursor?.next().value ?? null;
    }
    getAllSync() {
      return [...(this.cursor ?? [])];
    }
    getColumnNamesSync() {
      return this.prepared.reader ? this.prepared.columns().map(({ name }) => name) : [];
    }
    resetSync() {
      this.cursor?.return();
      this.cursor = undefined;
    }
    finalizeSync() {
      this.resetSync();
    }
  }

  for (const { prototype } of [NativeDatabase, NativeStatement])
    for (const name of Object.getOwnPropertyNames(prototype).filter((key) => key.endsWith("Sync")))
      prototype[name.replace(/Sync$/, "Async")] = async function (...args) {
        return this[name](...args);
      };
  return { NativeDatabase, NativeStatement, NativeSession: class extends SharedObject {} };
}
