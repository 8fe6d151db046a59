import { openDatabaseAsync } from "expo-sqlite";
import { finishMending } from "./mend-table";
import { type Statements, statementsOn } from "./statements";

/** The few things that the app asks of a database of its own. */
export interface Database extends Statements {
  close(): Promise<void>;
}

/** Opens a database file over a connection that nobody else shares. */
export async function openDatabase(fileName: string): Promise<Database> {
  finishMending(fileName);
  const database = await openDatabaseAsync(fileName, { useNewConnection: true });
  // What is deleted is overwritten, and can't be read from the file any more.
  await database.execAsync("PRAGMA secure_delete = ON");
  return { ...statementsOn(database), close: () => database.closeAsync() };
}
