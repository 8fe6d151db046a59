import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";

export type Row = { id: string };

/** The records of one kind, in the order in which they came. */
export class Table<T extends Row> {
  readonly #rows = new Map<string, T>();
  readonly #deleted = new Map<string, T>();
  readonly #keepsDeleted: boolean;

  constructor(keepsDeleted = false) {
    this.#keepsDeleted = keepsDeleted;
  }

  all(): T[] {
    return [...this.#rows.values()];
  }

  get(id: string): T | undefined {
    return this.#rows.get(id);
  }

  /** For references: also finds a row that has been deleted since. */
  getWithDeleted(id: string): T | undefined {
    return this.#rows.get(id) ?? this.#deleted.get(id);
  }

  /** Deleted rows that other records may still refer to. */
  deleted(): T[] {
    return [...this.#deleted.values()];
  }

  find(matches: (row: T) => boolean): T | undefined {
    for (const row of this.#rows.values()) if (matches(row)) return row;
    return undefined;
  }

  filter(matches: (row: T) => boolean): T[] {
    return this.all().filter(matches);
  }

  put(row: T): T {
    this.#deleted.delete(row.id);
    this.#rows.set(row.id, row);
    return row;
  }

  update(id: string, fields: Partial<T>): T | undefined {
    const row = this.#rows.get(id);
    return row && this.put({ ...row, ...fields });
  }

  remove(id: string): boolean {
    const row = this.#rows.get(id);
    if (row && this.#keepsDeleted) this.#deleted.set(id, row);
    return this.#rows.delete(id);
  }

  removeWhere(matches: (row: T) => boolean): number {
    const rows = this.filter(matches);
    for (const row of rows) this.remove(row.id);
    return rows.length;
  }

  /** Removes rows for good, even if other records refer to them. */
  forget(matches: (row: T) => boolean): void {
    for (const rows of [this.#rows, this.#deleted])
      for (const row of [...rows.values()]) if (matches(row)) rows.delete(row.id);
  }

  replaceAll(rows: T[], deleted: T[] = []): void {
    this.#rows.clear();
    this.#deleted.clear();
    for (const row of rows) this.#rows.set(row.id, row);
    for (const row of deleted) this.#deleted.set(row.id, row);
  }
}

/** Tables with soft deletion: plans, logs and workouts still show the name of a deleted row. */
const SOFT_DELETED = ["foods", "exercises", "supplements", "routines"];

/** The tables of the authentication service, in the format of its memory adapter. */
export type AuthTables = Record<string, Record<string, unknown>[]>;

const emptyAuthTables = (): AuthTables => ({
  user: [],
  session: [],
  account: [],
  verification: [],
  twoFactor: [],
});

/** What is too long for the tables, by the id of its row: in memory, or in files of `folder`. */
function createLongContents(folder?: string) {
  const contents = new Map<string, Buffer>();
  const fileOf = (id: string) => join(folder ?? "", encodeURIComponent(id));
  return {
    get: (id: string): Buffer | undefined => {
      if (!folder) return contents.get(id);
      return existsSync(fileOf(id)) ? readFileSync(fileOf(id)) : undefined;
    },
    put: (id: string, content: Buffer): void => {
      if (!folder) return void contents.set(id, content);
      mkdirSync(folder, { recursive: true });
      writeFileSync(`${fileOf(id)}.new`, content);
      renameSync(`${fileOf(id)}.new`, fileOf(id));
    },
    remove: (id: string): void => {
      contents.delete(id);
      if (folder) rmSync(fileOf(id), { force: true });
    },
  };
}

export type Store = ReturnType<typeof createStore>;

/** The platform's database: in memory, and persisted in `file` if there is one. */
export function createStore(file?: string) {
  // Each resource names the type of its own table; the store itself only moves rows about.
  // biome-ignore lint/suspicious/noExplicitAny: one map holds the tables of every type
  const tables = new Map<string, Table<any>>();
  const auth = emptyAuthTables();
  const settings: Record<string, string> = {};
  const longContents = createLongContents(file && `${file}.long`);
  let waiting: NodeJS.Timeout | undefined;

  const table = <T extends Row>(name: string): Table<T> => {
    const known = tables.get(name);
    if (known) return known;
    const fresh = new Table<T>(SOFT_DELETED.includes(name));
    tables.set(name, fresh);
    return fresh;
  };

  const byName = (rowsOf: (rows: Table<Row>) => Row[]) =>
    Object.fromEntries([...tables].map(([name, rows]) => [name, rowsOf(rows)]));
  const asText = () =>
    JSON.stringify(
      {
        settings,
        auth,
        tables: byName((rows) => rows.all()),
        deleted: byName((rows) => rows.deleted()),
      },
      markDates,
    );

  const load = (text: string) => {
    const saved = JSON.parse(text, readDates);
    Object.assign(settings, saved.settings);
    Object.assign(auth, emptyAuthTables(), saved.auth);
    for (const rows of tables.values()) rows.replaceAll([]);
    for (const [name, rows] of Object.entries<Row[]>(saved.tables))
      table(name).replaceAll(rows, saved.deleted?.[name]);
  };

  const save = () => {
    clearTimeout(waiting);
    waiting = undefined;
    if (!file) return;
    writeFileSync(`${file}.new`, asText());
    renameSync(`${file}.new`, file);
  };

  const filled = file !== undefined && existsSync(file);
  if (filled) load(readFileSync(file, "utf8"));

  const isOf = (
    personId: string,
    row: Row & { userId?: unknown; clientId?: unknown; assignedToId?: unknown },
  ) => [row.id, row.userId, row.clientId, row.assignedToId].includes(personId);

  return {
    table,
    auth,
    settings,
    longContents,
    /** Whether the file held data, so that no demo data are needed. */
    filled,
    /** Whether a record belongs to this person. */
    isOf,
    /** A person's records, by table. */
    rowsOf: (personId: string): Record<string, Row[]> =>
      byName((rows) => rows.filter((row) => isOf(personId, row))),
    /** Deletes a person's records, and those that they have created. */
    deletePerson: (id: string, isCoach: boolean): void => {
      // What a coach has assigned stays. It may refer to the coach's other records: these are only soft-deleted.
      const hasMade = (row: Row & Record<string, unknown>) => row.createdById === id && !row.assignedToId;
      for (const rows of tables.values()) {
        rows.forget((row) => isOf(id, row) || (!isCoach && hasMade(row)));
        rows.removeWhere(hasMade);
      }
      longContents.remove(id);
    },
    /** Serialises all data for `load`. */
    asText,
    load,
    save,
    /** `save`, throttled: many changes in a row are one write. */
    saveSoon: () => {
      if (file && !waiting) waiting = setTimeout(save, 300);
    },
  };
}

// `JSON.stringify` hands dates to a replacer as text, so the original is read from its holder.
function markDates(this: Record<string, unknown>, key: string, value: unknown): unknown {
  const original = this[key];
  return original instanceof Date ? { $date: original.getTime() } : value;
}

const readDates = (_key: string, value: unknown): unknown =>
  typeof value === "object" && value !== null && "$date" in value ? new Date(Number(value.$date)) : value;
