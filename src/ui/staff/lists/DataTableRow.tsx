import { Fragment } from "react";
import { View } from "react-native";
import { Checkbox } from "../../Checkbox";
import { Text } from "../../Text";
import { textOf } from "../../text-of";
import { GroupedListRow } from "../grouped-list/GroupedListRow";
import type { SwipeAction } from "../grouped-list/SwipeActionButtons";
import { actionsOf, lineColumns, MiddleCell, renderLineCell } from "./row-cells";
import { columnId, columnValue, type DataTableColumn } from "./table-column";

export interface RowSelection {
  selected: boolean;
  disabled: boolean;
  onChange: () => void;
}

export interface DataTableRowProps<Row> {
  row: Row;
  columns: readonly DataTableColumn<Row>[];
  /** Without it the row can't be selected. */
  selection?: RowSelection;
  onRowPress?: (row: Row) => void;
  /** In place of the buttons of the column "actions". */
  getRowSwipeActions?: (row: Row) => readonly SwipeAction[];
}

const nameIn = <Row,>(column: DataTableColumn<Row> | undefined, row: Row): string | undefined => {
  const value = column && columnValue(column, row);
  return typeof value === "string" ? value : undefined;
};

/** A record as a list row: title, subtitle, details and a value at the end, with the buttons behind it. */
export function DataTableRow<Row>({
  row,
  columns,
  selection,
  onRowPress,
  getRowSwipeActions,
}: DataTableRowProps<Row>) {
  const { primary, subtitle, middle, trailing } = lineColumns(columns, row);
  const { swipes, extras } = actionsOf(columns, row);
  const edit = swipes.find(({ icon }) => icon === "ph-pencil-simple")?.onPress;
  const press = onRowPress ? () => onRowPress(row) : edit;
  const title = primary && renderLineCell(primary, row);
  const second = subtitle && renderLineCell(subtitle, row);
  return (
    <GroupedListRow
      leading={
        selection && (
          <Checkbox
            accessibilityLabel={textOf(title) ?? undefined}
            checked={selection.selected}
            disabled={selection.disabled}
            onChange={selection.onChange}
          />
        )
      }
      title={title}
      about={textOf(title) ?? nameIn(primary, row)}
      subtitle={
        typeof second === "string" ? (
          <Text numberOfLines={1} ellipsizeMode="middle" className="text-13 text-m-muted">
            {second}
          </Text>
        ) : (
          second
        )
      }
      detail={
        middle.length + extras.length > 0 && (
          <View className="gap-6">
            {middle.length > 0 ? (
              <View className="flex-row flex-wrap gap-x-12 gap-y-4">
                {middle.map((column) => (
                  <MiddleCell key={columnId(column)} column={column} row={row} />
                ))}
              </View>
            ) : null}
            {extras.length > 0 ? (
              <View className="flex-row flex-wrap gap-6">
                {extras.map((extra, index) => (
                  <Fragment key={index}>{extra}</Fragment>
                ))}
              </View>
            ) : null}
          </View>
        )
      }
      trailing={trailing && renderLineCell(trailing, row)}
      showChevron={Boolean(press)}
      onPress={press}
      swipeActions={getRowSwipeActions?.(row) ?? swipes}
      selected={selection?.selected}
    />
  );
}
