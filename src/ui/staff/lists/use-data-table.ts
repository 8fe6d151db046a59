import { type Dispatch, type SetStateAction, useDeferredValue, useState } from "react";
import { type DataTableColumn, defaultGetRowId, searchRows, sortRows } from "./table-column";
import type { TableSort } from "./table-sort";
import { useCoachRowSelection } from "./use-row-selection";

const PAGE = 100;
const UNSORTED: readonly TableSort[] = [];
const NO_FIELDS: readonly string[] = [];

/** What is searched, and how many pages of it somebody has asked for. */
export interface TableView {
  text: string;
  pages: number;
}

export const FIRST_TABLE_VIEW: TableView = { text: "", pages: 1 };

export interface DataTableState<Row> {
  columns: readonly DataTableColumn<Row>[];
  data: readonly Row[];
  /** Searches this column alone. */
  searchKey?: string;
  /** Searches these fields. */
  filterKeys?: readonly Extract<keyof Row, string>[];
  /** The screen searches by itself: the field shows this text, and each change goes to `onSearchChange`. */
  searchValue?: string;
  onSearchChange?: (text: string) => void;
  /** What the table shows, where that outlives it. */
  view?: readonly [TableView, Dispatch<SetStateAction<TableView>>];
  getRowId?: (row: Row, index: number) => string;
  initialSorting?: readonly TableSort[];
  /** So many rows at first, and more with each step. */
  pageSize?: number;
}

/** What is searched, how far somebody has paged, and which rows are ticked. */
export function useDataTable<Row extends object>({
  columns,
  data,
  searchKey,
  filterKeys,
  searchValue = "",
  onSearchChange,
  view,
  getRowId = defaultGetRowId,
  initialSorting = UNSORTED,
  pageSize = PAGE,
}: DataTableState<Row>) {
  const ownView = useState(FIRST_TABLE_VIEW);
  const [{ text: typed, pages }, setView] = view ?? ownView;
  // A letter shows at once; the rows follow when there is time.
  const wanted = useDeferredValue(typed);
  const { selectedIds, toggleOne, clearSelection } = useCoachRowSelection();

  const screenSearches = !searchKey && onSearchChange !== undefined;
  const fields = searchKey ? [searchKey] : (filterKeys ?? NO_FIELDS);
  const all = data.map((record, index) => ({ id: getRowId(record, index), record }));
  const found = sortRows(
    searchRows(all, columns, fields, screenSearches ? "" : wanted),
    columns,
    initialSorting,
  );
  // Before anything is read that changes with each letter: else the rows would be searched again before it shows.
  const offered = found.slice(0, pages * pageSize);
  return {
    hasSearch: screenSearches || fields.length > 0,
    searchText: screenSearches ? searchValue : typed,
    /** What the shown rows were searched for. */
    searchedFor: screenSearches ? searchValue : wanted,
    changeSearch: (text: string) => {
      setView({ text: screenSearches ? "" : text, pages: 1 });
      if (screenSearches) onSearchChange(text);
    },
    found,
    offered,
    showMore: () => setView((last) => ({ ...last, pages: pages + 1 })),
    selectedIds,
    toggleOne,
    clearSelection,
  };
}
