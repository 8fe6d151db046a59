import type { ReactNode } from "react";
import { normalizeForSearch } from "@/i18n/normalize-for-search";
import type { IconName } from "../../icon-names";
import { compareCoachTableValues, type TableSort } from "./table-sort";

export interface LibraryColumn<Row> {
  /** "title" is taken by the rows' titles. */
  key: string;
  label: string;
  /** Without it the list can't be sorted by this column. */
  sortValue?: (row: Row) => string | number;
  /** A short text for the row's summary. If any column returns one for a row, that row shows no rendered values. */
  format?: (row: Row) => string | number | null | undefined;
  render?: (row: Row) => ReactNode;
}

export interface LibraryAction {
  key: string;
  label: string;
  icon?: IconName;
  /** "red" marks a destructive action. */
  tone?: string;
  /** The action can't be undone and isn't confirmed. */
  isIrreversible?: boolean;
  onClick: () => void;
  hidden?: boolean;
  disabled?: boolean;
}

interface Visible<Row> {
  query: string;
  sort: TableSort;
  columns: readonly LibraryColumn<Row>[];
  getTitle: (row: Row) => string;
  getSearchText?: (row: Row) => string | null | undefined;
}

/** The rows that the query finds, in the order that was chosen. */
export function visibleRows<Row>(
  rows: readonly Row[],
  { query, sort, columns, getTitle, getSearchText = getTitle }: Visible<Row>,
): Row[] {
  const wanted = normalizeForSearch(query);
  const sortValue = columns.find(({ key }) => key === sort.key)?.sortValue;
  const sortValueOf = (row: Row) =>
    sort.key === "title" ? (getTitle(row) ?? "").toLowerCase() : (sortValue?.(row) ?? 0);
  return rows
    .filter((row) => !wanted || normalizeForSearch(getSearchText(row)).includes(wanted))
    .sort((a, b) => compareCoachTableValues(sortValueOf(a), sortValueOf(b), sort.descending));
}
