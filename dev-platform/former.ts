import { type Row, type Store, Table } from "./store";

type Kept = Row & { rows: Record<string, Row[]> };
/** What there was of people when they last left a company; by their ids. */
const keptOf = (store: Store) => store.table<Kept>("keptAtLeaving");

/** Somebody leaves a company, which goes on seeing what there is of them now, as it is now. */
export function keepAtLeaving(store: Store, clientId: string): void {
  keptOf(store).remove(clientId);
  keptOf(store).put({ id: clientId, rows: store.rowsOf(clientId) });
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

/** When something was entered. Where its record doesn't say that, its day counts. */
const enteredAt = (row: Dated): string =>
  row.createdAt ??
  row.uploadedAt ??
  row.updatedAt ??
  row.mealLogs?.[0]?.createdAt ??
  row.takenAt ??
  row.date ??
  row.logDate ??
  "";

/** The store as it is for the company that a client has left: it holds nothing that they entered later. */
export function untilLeaving(store: Store, clientId: string, leftAt: string): Store {
  const kept = keptOf(store).get(clientId)?.rows ?? {};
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
