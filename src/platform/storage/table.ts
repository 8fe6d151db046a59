/** A table in a database file of its own. */
export interface Table {
  file: string;
  name: string;
  /** As in CREATE TABLE, including the primary key. */
  columns: string;
  /** Whether its column `value` holds nothing but JSON. */
  isJson: boolean;
  /** A query that selects the accounts with data in `$table`, each as `owner`. A cache needs none. */
  owners?: string;
}

export const creation = ({ name, columns }: Table): string =>
  `CREATE TABLE IF NOT EXISTS "${name}" (${columns})`;

/** The result of repairing a table. */
export interface RepairResult {
  isWhole: boolean;
  /** The accounts that had data in it; null if unknown. */
  owners: string[] | null;
}
