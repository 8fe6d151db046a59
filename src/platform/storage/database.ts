import { openDatabaseAsync } from "expo-sqlite";
import { databaseFile, finishRepair } from "./repair-table";
import { type Statements, statementsOn } from "./statements";

/** The functions that the app needs of a database. */
export interface Database extends Statements {
  close(): Promise<void>;
}

/** Whether the databases outlast the app's run: some browsers give them no files. */
export const isDatabasePersistent = async (): Promise<boolean> => true;

/** Opens a database file over a connection that nobody else shares. */
export async function openDatabase(fileName: string): Promise<Database> {
  finishRepair(fileName);
  const isNew = !databaseFile(fileName).size;
  const database = await openDatabaseAsync(fileName, { useNewConnection: true });
  // What is deleted is overwritten, and can't be read from the file any more.
  await database.execAsync("PRAGMA secure_delete = ON");
  // The room of deleted data is given back to the phone: photos take hundreds of megabytes. This applies only to a new
  // file. It would write to an existing one, too, which then couldn't be opened on a full phone.
  if (isNew) await database.execAsync("PRAGMA auto_vacuum = FULL");
  return { ...statementsOn(database), close: () => database.closeAsync() };
}
