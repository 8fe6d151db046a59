import { type Row, type Store, Table } from "./store";

type Kept = Row & { rows: Record<string, Row[]> };
/** Snapshots of people's records from when they last left a company; by their ids. */
const snapshotsOf = (store: Store) => store.table<Kept>("keptAtLeaving");

/** Stores a snapshot for the company that a client leaves, which can go on reading it. */
export function storeLeavingSnapshot(store: Store, clientId: string): void {
  snapshotsOf(store).remove(clientId);
  snapshotsOf(store).put({ id: clientId, rows: store.rowsOf(clientId) });
}

type Dated = Row & {
  createdAt?: string;
  uploadedAt?: string;
  updatedAt?: string;
  takenAt?: string;
  date?: string;
  logDate?: string;
  mealLogs?: { createdAt?: string }[];
};

/** When a record was entered. Without a timestamp its day counts. */
const enteredAt = (row: Dated): string =>
  row.createdAt ??
  row.uploadedAt ??
  row.updatedAt ??
  row.mealLogs?.[0]?.createdAt ??
  row.takenAt ??
  row.date ??
  row.logDate ??
  "";

/** The store for the company that a client has left: the client's records as of then, and no later ones. */
export function storeAsOfLeaving(store: Store, clientId: string, leftAt: string): Store {
  const kept = snapshotsOf(store).get(clientId)?.rows ?? {};
  return {
    ...store,
    table: <T extends Row>(name: string): Table<T> => {
      const rows = store.table<T>(name);
      const then = new Map((kept[name] as T[] | undefined)?.map((row) => [row.id, row]));
      const own = new Set(rows.filter((row) => store.isOf(clientId, row) || "uploadedAt" in row));
      if (own.size === 0) return rows;
      const shown = rows.all().flatMap((row) => {
        if (!own.has(row)) return row;
        return then.get(row.id) ?? (enteredAt(row) <= leftAt ? row : []);
      });
      const seen = new Table<T>();
      seen.replaceAll(shown, rows.deleted());
      return seen;
    },
  };
}
