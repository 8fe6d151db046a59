/** A table in a database file of its own. */
export interface Table {
  file: string;
  name: string;
  /** As they stand in CREATE TABLE, the primary key among them. */
  columns: string;
  /** Whether its column `value` holds nothing but JSON. */
  isJson: boolean;
  /** Asks `$table` for the accounts that have something of their own in it, each as `owner`. A cache has none. */
  owners?: string;
}

export const creation = ({ name, columns }: Table): string =>
  `CREATE TABLE IF NOT EXISTS "${name}" (${columns})`;

/** What became of a damaged table. */
export interface Mended {
  isWhole: boolean;
  /** Who had something in it; null when nothing tells any more. */
  owners: string[] | null;
}
