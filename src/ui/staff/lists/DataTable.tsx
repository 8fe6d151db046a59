import { useEffect, useEffectEvent } from "react";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "../../LoadFailed";
import { Paper } from "../../Paper";
import { Text } from "../../Text";
import { AdminEmptyState } from "../AdminEmptyState";
import { CoachTableSearchField } from "./CoachTableSearchField";
import type { DataTableRowProps } from "./DataTableRow";
import { RowsOfPage, type RowsProps, ScrollingRows } from "./DataTableRows";
import { type ListRest, RestToCome, SearchedCount } from "./RestOfList";
import { SelectionBar } from "./SelectionBar";
import { useAdminScrollMode } from "./scroll-mode";
import type { TableRow } from "./table-column";
import { type DataTableState, useDataTable } from "./use-data-table";

export interface DataTableProps<Row extends object>
  extends DataTableState<Row>,
    Pick<DataTableRowProps<Row>, "onRowPress" | "getRowSwipeActions"> {
  loading?: boolean;
  loadingMessage?: string;
  /** The message if loading has failed. It is only shown if there are no rows. */
  loadError?: string | null;
  onRetry?: () => void;
  /** Set if the rows are only the first of many. */
  rest?: ListRest;
  emptyMessage?: string;
  emptyAction?: { label: string; onPress: () => void };
  searchPlaceholder?: string;
  enableSelection?: boolean;
  isRowSelectable?: (row: Row) => boolean;
  /** Deletes the selected rows; rejects if any of them remains. */
  onBulkDelete?: (rows: Row[]) => Promise<unknown>;
  /** Enables pull-to-refresh, if the list scrolls by itself. */
  onRefresh?: () => Promise<unknown>;
}

/** A list of records with search, paging, swipe actions and selection. The columns define what a row shows. */
export function DataTable<Row extends object>(props: DataTableProps<Row>) {
  const {
    columns,
    data,
    loading = false,
    loadError,
    rest,
    onRowPress,
    getRowSwipeActions,
    isRowSelectable,
  } = props;
  const { t } = useI18n();
  const scrollMode = useAdminScrollMode();
  const table = useDataTable(props);
  const { found, offered, selectedIds, toggleOne } = table;
  const selects = props.enableSelection === true;
  const selected = selects ? found.filter(({ id }) => selectedIds.has(id)) : [];

  // The text may have been typed before the list had a `rest`.
  const needsRest = table.searchText.trim() !== "" && rest?.read !== undefined;
  const readRest = useEffectEvent(() => rest?.read?.());
  useEffect(() => {
    if (needsRest) readRest();
  }, [needsRest]);

  const rowProps = ({ id, record }: TableRow<Row>): DataTableRowProps<Row> => ({
    row: record,
    columns,
    onRowPress,
    getRowSwipeActions,
    selection: selects
      ? {
          selected: selectedIds.has(id),
          disabled: isRowSelectable?.(record) === false,
          onChange: () => toggleOne(id),
        }
      : undefined,
  });

  const emptyFace = () => {
    if (loading) {
      return (
        <Paper className="items-center p-24">
          <Text tone="secondary">{props.loadingMessage ?? t("common.loading")}</Text>
        </Paper>
      );
    }
    if (offered.length > 0) return null;
    if (data.length === 0 && loadError) {
      return <LoadFailed text={loadError} onRetry={() => props.onRetry?.()} />;
    }
    // "No matches" is only certain once the rest has been searched, too.
    if (rest && (needsRest || rest.isFailed || rest.isComing)) return <RestToCome rest={rest} />;
    if (table.searchedFor.trim()) {
      return <AdminEmptyState icon="ph-magnifying-glass" title={t("dataTable.noMatches")} />;
    }
    return (
      <AdminEmptyState
        title={props.emptyMessage ?? t("dataTable.emptyTitle")}
        body={t("dataTable.emptyBody")}
        actionLabel={props.emptyAction?.label}
        onAction={props.emptyAction?.onPress}
      />
    );
  };

  const deleteSelected = async () => {
    await props.onBulkDelete?.(selected.map(({ record }) => record));
    table.clearSelection();
  };
  const parts: RowsProps<Row> = {
    rows: offered,
    header: (
      <>
        {rest ? <SearchedCount rest={rest} /> : null}
        {table.hasSearch ? (
          <CoachTableSearchField
            value={table.searchText}
            onChange={table.changeSearch}
            placeholder={props.searchPlaceholder ?? t("common.searchPlaceholder")}
          />
        ) : null}
        {selects && props.onBulkDelete ? (
          <SelectionBar count={selected.length} onDelete={deleteSelected} />
        ) : null}
      </>
    ),
    face: emptyFace(),
    rowProps,
    footer: selects ? (
      <Text tone="secondary" className="text-13">
        {t("dataTable.rowsSelected", { selected: selected.length, total: found.length })}
      </Text>
    ) : null,
    rest: rest?.isMissing && offered.length > 0 ? <RestToCome rest={rest} /> : null,
    readRest: loading ? undefined : rest?.read,
    hasMore: !loading && found.length > offered.length,
    showMore: table.showMore,
  };
  return scrollMode === "list" ? (
    <ScrollingRows {...parts} onRefresh={props.onRefresh} />
  ) : (
    <RowsOfPage {...parts} total={found.length} search={table.searchedFor} />
  );
}
