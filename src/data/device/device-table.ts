import { translateOutsideReact } from "@/i18n/locale";
import { type Database, openDatabase } from "@/platform/storage/database";
import { isCorrupted, repairTable } from "@/platform/storage/repair-table";
import { creation, type Table } from "@/platform/storage/table";
import { isDiskFull } from "./full-disk";
import { noteLoss } from "./lost-data";
import { PlainError } from "./plain-error";

export type DeviceTable = Pick<Database, "run" | "all">;

/**
 * A table in a database file of its own, opened at its first use. A damaged file is repaired on the way: phones get
 * old, and a single damaged page would otherwise block everything that needs the file.
 */
export function openTable(table: Table): DeviceTable {
  let connection: Promise<Database> | undefined;
  const running = new Set<Promise<unknown>>();

  /** A failed opening is forgotten, so that the next statement tries again. */
  function connect(opening: Promise<Database>): Promise<Database> {
    connection = opening;
    opening.catch(() => {
      if (connection === opening) connection = undefined;
    });
    return opening;
  }

  async function open(): Promise<Database> {
    const database = await openDatabase(table.file);
    try {
      await database.exec(creation(table));
      return database;
    } catch (error) {
      await database.close().catch(() => undefined);
      throw error;
    }
  }

  /** Waits for running statements: closing the connection during one would crash the app. */
  async function repair(damaged: Promise<Database>): Promise<Database> {
    await Promise.allSettled(running);
    await damaged.then((database) => database.close()).catch(() => undefined);
    repairTable(table, ({ isWhole, owners }) => {
      if (!isWhole && table.owners) noteLoss(owners, table.name);
    });
    return open();
  }

  async function attempt<Result>(
    on: Promise<Database>,
    statement: (database: Database) => Promise<Result>,
  ): Promise<Result> {
    const result = on.then(statement);
    running.add(result);
    try {
      return await result;
    } finally {
      running.delete(result);
    }
  }

  async function execute<Result>(statement: (database: Database) => Promise<Result>): Promise<Result> {
    const first = connection ?? connect(open());
    try {
      return await attempt(first, statement).catch((error) => {
        if (!isCorrupted(error)) throw error;
        // Another statement may have found the damage before, and be repairing it.
        const isRepairing = connection !== undefined && connection !== first;
        return attempt(isRepairing && connection ? connection : connect(repair(first)), statement);
      });
    } catch (error) {
      if (!isDiskFull(error)) throw error;
      throw new PlainError(translateOutsideReact("app.device.storageFull"), { cause: error });
    }
  }

  return {
    run: (sql, values) => execute((database) => database.run(sql, values)),
    all: <Row>(sql: string, values?: Parameters<Database["all"]>[1]) =>
      execute((database) => database.all<Row>(sql, values)),
  };
}
