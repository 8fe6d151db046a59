import type { Row, Store } from "./store";

export type Company = Row & {
  name: string;
  logoUrl: string | null;
  /** "#" and six digits. */
  accentColor: string | null;
};
export const companiesOf = (store: Store) => store.table<Company>("companies");
