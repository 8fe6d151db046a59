import type { SQLiteBindValue, SQLiteDatabase } from "expo-sqlite";

/** What can be asked of an open database. */
export interface Statements {
  exec(sql: string): Promise<void>;
  run(sql: string, values?: SQLiteBindValue[]): Promise<void>;
  all<Row>(sql: string, values?: SQLiteBindValue[]): Promise<Row[]>;
}

type Work<Result> = () => Promise<Result>;

/**
 * A readers-writer lock: reads run in parallel, but a write waits for all statements before it, and later ones wait for
 * the write. `getAllAsync` reads the first row and the rest in two calls, so a write in between could duplicate rows or
 * leave some out. The lock also keeps the order of the writes, which the native threads don't guarantee.
 */
export function statementsOn(database: SQLiteDatabase): Statements {
  let written: Promise<unknown> = Promise.resolve();
  let allDone = written;

  const write = <Result>(work: Work<Result>): Promise<Result> => {
    const result = allDone.then(work);
    written = result.catch(() => undefined);
    allDone = written;
    return result;
  };
  const read = <Result>(work: Work<Result>): Promise<Result> => {
    const result = written.then(work);
    const before = allDone;
    const others = () => before;
    allDone = result.then(others, others);
    return result;
  };

  return {
    exec: (sql) => write(() => database.execAsync(sql)),
    run: (sql, values = []) => write(async () => void (await database.runAsync(sql, values))),
    all: (sql, values = []) => read(() => database.getAllAsync(sql, values)),
  };
}
