import type { SQLiteBindValue, SQLiteDatabase } from "expo-sqlite";

/** What can be asked of an open database. */
export interface Statements {
  exec(sql: string): Promise<void>;
  run(sql: string, values?: SQLiteBindValue[]): Promise<void>;
  all<Row>(sql: string, values?: SQLiteBindValue[]): Promise<Row[]>;
}

type Work<Result> = () => Promise<Result>;

/**
 * A list is read in two calls, its first row and then the rest. Were a record replaced in between, it would come twice,
 * and others might be missing. So readings run side by side, but a write waits for all before it, and what is asked for
 * later waits for the write. That also keeps the order of the writes, which the phone's threads don't promise.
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
