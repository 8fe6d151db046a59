import type { ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { AdminEmptyState } from "./AdminEmptyState";
import { GroupedListGroup } from "./grouped-list/GroupedListGroup";
import { GroupedListRow } from "./grouped-list/GroupedListRow";

export interface SimpleTableColumn<Row> {
  key: string;
  render?: (row: Row) => ReactNode;
}

export interface SimpleTableProps<Row extends object> {
  columns: readonly SimpleTableColumn<Row>[];
  rows: readonly Row[];
  /** Says that there are no rows. */
  empty?: string;
  rowKey?: (row: Row) => string | number;
  actions?: (row: Row) => ReactNode;
  onRowPress?: (row: Row) => void;
}

const fieldOf = (row: object, name: string): string => {
  const value: unknown = Reflect.get(row, name);
  return value === undefined || value === null ? "" : String(value);
};

const cellOf = <Row extends object>(row: Row, column?: SimpleTableColumn<Row>): ReactNode =>
  column && (column.render ? column.render(row) : fieldOf(row, column.key));

/**
 * A short table as a list: the first column is the title, the second the subtitle, the last one is at the end of the
 * row. Long tables need a virtualised list, with a `GroupedListItemFrame` for each row.
 */
export function SimpleTable<Row extends object>({
  columns,
  rows,
  empty,
  rowKey = (row) => fieldOf(row, "id"),
  actions,
  onRowPress,
}: SimpleTableProps<Row>) {
  const { t } = useI18n();
  if (rows.length === 0) {
    return <AdminEmptyState title={empty || t("dataTable.emptyTitle")} body={t("dataTable.emptyBody")} />;
  }
  const last = columns.length > 2 ? columns.at(-1) : undefined;
  return (
    <GroupedListGroup>
      {rows.map((row) => (
        <GroupedListRow
          key={rowKey(row)}
          title={cellOf(row, columns[0])}
          subtitle={cellOf(row, columns[1])}
          trailing={cellOf(row, last)}
          detail={
            actions ? (
              <View className="flex-row flex-wrap items-center justify-end gap-6">{actions(row)}</View>
            ) : undefined
          }
          onPress={onRowPress && (() => onRowPress(row))}
          showChevron={Boolean(onRowPress)}
        />
      ))}
    </GroupedListGroup>
  );
}
