import type { ReactNode } from "react";
import { normalizeForSearch } from "@/i18n/normalize-for-search";
import { compareCoachTableValues, type TableSort } from "./table-sort";

export interface CellContext<Row> {
  row: Row;
  value: unknown;
}

/** "actions" holds the buttons of a row, "select" never shows. */
export interface DataTableColumn<Row> {
  /** The field that gives the column its value and its id. */
  accessorKey?: Extract<keyof Row, string>;
  id?: string;
  accessorFn?: (row: Row) => unknown;
  /** Names the value where a row has no room for columns. */
  header?: string;
  /** Rendered instead of the value. A column with an empty value is skipped all the same. */
  cell?: ReactNode | ((context: CellContext<Row>) => ReactNode);
  meta?: {
    /** Gives the row its title. */
    mobilePrimary?: boolean;
    /** Never shows, but is searched. */
    mobileHidden?: boolean;
  };
}

export const columnId = <Row>({ accessorKey, id }: DataTableColumn<Row>): string => accessorKey ?? id ?? "";

export const columnValue = <Row>({ accessorKey, accessorFn }: DataTableColumn<Row>, row: Row): unknown =>
  accessorFn ? accessorFn(row) : accessorKey && row[accessorKey];

/** A record with the id that keys its row. */
export interface TableRow<Row> {
  id: string;
  record: Row;
}

export const defaultGetRowId = (record: object, index: number): string =>
  String((record as { id?: unknown }).id ?? index);

/** Searches a name that is stored by language in all languages. */
function contains(value: unknown, wanted: string): boolean {
  if (value === null || value === undefined) return false;
  const texts = typeof value === "object" ? Object.values(value) : [value];
  return texts.some((text) => normalizeForSearch(String(text ?? "")).includes(wanted));
}

/** The rows that contain the text in one of the fields, either in the column's value or in the record's. */
export function searchRows<Row>(
  rows: readonly TableRow<Row>[],
  columns: readonly DataTableColumn<Row>[],
  fields: readonly string[],
  text: string,
): readonly TableRow<Row>[] {
  const wanted = normalizeForSearch(text);
  if (!wanted) return rows;
  const searched = fields.map((field) => ({
    field: field as keyof Row,
    column: columns.find((column) => columnId(column) === field),
  }));
  return rows.filter(({ record }) =>
    searched.some(
      ({ field, column }) =>
        (column && contains(columnValue(column, record), wanted)) || contains(record[field], wanted),
    ),
  );
}

const comparable = (value: unknown) =>
  typeof value === "number" ? value : String(value ?? "").toLowerCase();

/** Sorts by several columns, the first of which takes precedence. */
export function sortRows<Row>(
  rows: readonly TableRow<Row>[],
  columns: readonly DataTableColumn<Row>[],
  sorting: readonly TableSort[],
): readonly TableRow<Row>[] {
  const sorted = [...rows];
  // Sorting is stable, so the most important column comes last.
  for (const { key, descending } of [...sorting].reverse()) {
    const column = columns.find((candidate) => columnId(candidate) === key);
    const sortValue = ({ record }: TableRow<Row>) => comparable(column && columnValue(column, record));
    sorted.sort((a, b) => compareCoachTableValues(sortValue(a), sortValue(b), descending));
  }
  return sorted;
}
