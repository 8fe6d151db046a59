import type { UseQueryResult } from "@tanstack/react-query";
import type { ComponentType, ReactNode } from "react";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminIconButton } from "@/ui/staff/AdminIconButton";
import { DataTable, type DataTableProps } from "@/ui/staff/lists/DataTable";
import type { ListRest } from "@/ui/staff/lists/RestOfList";
import type { DataTableColumn } from "@/ui/staff/lists/table-column";
import { PageHeader } from "@/ui/staff/PageHeader";
import { type EditorProps, type RecordSheetProps, useDirectory } from "./use-directory";

type TableProps<Row extends object> = Pick<
  DataTableProps<Row>,
  "columns" | "filterKeys" | "searchPlaceholder" | "searchValue" | "onSearchChange"
>;

export interface DirectoryPageProps<Row extends { id?: string }> extends TableProps<Row> {
  /** The query behind the rows. */
  list: UseQueryResult;
  rows: readonly Row[];
  /** How many there are, if the server says so. */
  total: number | null | undefined;
  /** The rows beyond the first ones, if the list fetches them by itself. */
  rest?: ListRest;
  /** Refetches the list; by default `list.refetch`. */
  refresh?: () => Promise<unknown>;
  /** The line above the list. It shows "—" until the total is known, so that nothing moves then. */
  countLine: (count: number | "—") => string;
  newLabel: string;
  editor: ComponentType<EditorProps<Row>>;
  deletion: ComponentType<RecordSheetProps<Row>>;
  canDelete?: (row: Row) => boolean;
  /** More actions for a record. Icon buttons become swipe actions, other components stay in the row. */
  rowActions?: (row: Row) => ReactNode;
  emptyMessage?: string;
  /** Stands above the list, like a switch between its parts. */
  children?: ReactNode;
}

interface RowButtons<Row> {
  onEdit: (row: Row) => void;
  onDelete: (row: Row) => void;
  canDelete: (row: Row) => boolean;
  more?: (row: Row) => ReactNode;
}

/** A row's buttons. On the phone they are swipe actions, and a tap edits. */
const actionsColumn = <Row extends object>(
  t: Translate,
  { onEdit, onDelete, canDelete, more }: RowButtons<Row>,
): DataTableColumn<Row> => ({
  id: "actions",
  header: "",
  cell: ({ row }) => (
    <>
      {more?.(row)}
      <AdminIconButton
        icon="ph-pencil-simple"
        label={t("edit")}
        variant="ghost"
        size={32}
        onPress={() => onEdit(row)}
      />
      {canDelete(row) ? (
        <AdminIconButton
          icon="ph-trash"
          label={t("delete")}
          variant="ghost"
          tone="danger"
          size={32}
          onPress={() => onDelete(row)}
        />
      ) : null}
    </>
  ),
});

const always = () => true;

/** A list of the superadmin's, with count, search, editor and deletion. */
export function DirectoryPage<Row extends { id?: string }>({
  list,
  rows,
  total,
  rest,
  refresh = () => list.refetch(),
  countLine,
  newLabel,
  editor: Editor,
  deletion: Deletion,
  canDelete = always,
  rowActions,
  columns,
  emptyMessage,
  children,
  ...search
}: DirectoryPageProps<Row>) {
  const { t } = useI18n();
  const { isUnknown, isFailed, retry } = useQueryStatus({ list });
  const { add, edit, askToDelete, editor, question } = useDirectory(rows);
  const actions = actionsColumn<Row>(t, {
    onEdit: edit,
    onDelete: askToDelete,
    canDelete,
    more: rowActions,
  });
  return (
    <>
      <PageHeader
        subtitle={countLine(isUnknown ? "—" : (total ?? rows.length))}
        action={
          <AdminButton variant="primary" size="full" startIcon="ph-plus" onPress={add}>
            {newLabel}
          </AdminButton>
        }
      />
      {children}
      <DataTable
        {...search}
        columns={[...columns, actions]}
        data={rows}
        loading={isUnknown && !isFailed}
        loadingMessage={t("loading")}
        loadError={isFailed ? t("dataTable.loadFailed") : null}
        onRetry={retry}
        onRefresh={refresh}
        // A search by the server covers all records, so there is no rest to fetch.
        rest={search.onSearchChange ? undefined : (rest ?? { loaded: rows.length, total })}
        emptyMessage={emptyMessage ?? t("adminx.noRecords")}
      />
      {editor ? <Editor key={`editor ${editor.key}`} {...editor.props} /> : null}
      {question ? <Deletion key={`question ${question.key}`} {...question.props} /> : null}
    </>
  );
}
