import { type Dispatch, type SetStateAction, useDeferredValue, useState } from "react";
import { type DataTableColumn, defaultGetRowId, searchRows, sortRows } from "./table-column";
import type { TableSort } from "./table-sort";
import { useCoachRowSelection } from "./use-row-selection";

const PAGE = 100;
const UNSORTED: readonly TableSort[] = [];
const NO_FIELDS: readonly string[] = [];

/** The search text, and the number of pages shown. */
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
  /** For a screen that filters the data itself: the text of the search field. Changes go to `onSearchChange`. */
  searchValue?: string;
  onSearchChange?: (text: string) => void;
  /** Search text and pages with their setter, if they have to outlive the table. */
  view?: readonly [TableView, Dispatch<SetStateAction<TableView>>];
  getRowId?: (row: Row, index: number) => string;
  initialSorting?: readonly TableSort[];
  /** Rows per page; `showMore` adds a page. */
  pageSize?: number;
}

/** The state of a table: search, paging and selection. */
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
  // The typed text is shown at once, the matching rows follow with lower priority.
  const deferredText = useDeferredValue(typed);
  const { selectedIds, toggleOne, clearSelection } = useCoachRowSelection();

  const screenSearches = !searchKey && onSearchChange !== undefined;
  const fields = searchKey ? [searchKey] : (filterKeys ?? NO_FIELDS);
  const all = data.map((record, index) => ({ id: getRowId(record, index), record }));
  const found = sortRows(
    searchRows(all, columns, fields, screenSearches ? "" : deferredText),
    columns,
    initialSorting,
  );
  // Computed before anything that changes with each letter: otherwise the rows would be searched again before the
  // letter is shown.
  const offered = found.slice(0, pages * pageSize);
  return {
    hasSearch: screenSearches || fields.length > 0,
    searchText: screenSearches ? searchValue : typed,
    /** The search text that the shown rows match. */
    searchedFor: screenSearches ? searchValue : deferredText,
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
