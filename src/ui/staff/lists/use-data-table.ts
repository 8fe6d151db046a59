import { useDeferredValue, useState } from "react";
import { type DataTableColumn, defaultGetRowId, searchRows, sortRows } from "./table-column";
import type { TableSort } from "./table-sort";
import { useCoachRowSelection } from "./use-row-selection";

const PAGE = 100;
const UNSORTED: readonly TableSort[] = [];
const NO_FIELDS: readonly string[] = [];

export interface DataTableState<Row> {
  columns: readonly DataTableColumn<Row>[];
  data: readonly Row[];
  /** Searches this column alone. */
  searchKey?: string;
  /** Searches these fields. */
  filterKeys?: readonly string[];
  /** The screen searches by itself: the field shows this text, and each change goes to `onSearchChange`. */
  searchValue?: string;
  onSearchChange?: (text: string) => void;
  /** What is searched, and how it changes, where that outlives the table. */
  search?: readonly [text: string, change: (text: string) => void];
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
  search,
  getRowId = defaultGetRowId,
  initialSorting = UNSORTED,
  pageSize = PAGE,
}: DataTableState<Row>) {
  const ownSearch = useState("");
  const [typed, setTyped] = search ?? ownSearch;
  // A letter shows at once; the rows follow when there is time.
  const wanted = useDeferredValue(typed);
  const [limit, setLimit] = useState(pageSize);
  const { selectedIds, toggleOne, clearSelection } = useCoachRowSelection();

  const screenSearches = !searchKey && onSearchChange !== undefined;
  const fields = searchKey ? [searchKey] : (filterKeys ?? NO_FIELDS);
  const all = data.map((record, index) => ({ id: getRowId(record, index), record }));
  const found = sortRows(
    searchRows(all, columns, fields, screenSearches ? "" : wanted),
    columns,
    initialSorting,
  );
  return {
    hasSearch: screenSearches || fields.length > 0,
    searchText: screenSearches ? searchValue : typed,
    /** What the shown rows were searched for. */
    searchedFor: screenSearches ? searchValue : wanted,
    changeSearch: (text: string) => {
      setLimit(pageSize);
      if (screenSearches) onSearchChange(text);
      else setTyped(text);
    },
    found,
    offered: found.slice(0, limit),
    showMore: () => setLimit(limit + pageSize),
    selectedIds,
    toggleOne,
    clearSelection,
  };
}
