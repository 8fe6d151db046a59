import type { ReactNode } from "react";
import { View } from "react-native";
import { cn } from "../../cn";
import { Pressable } from "../../Pressable";
import { Text } from "../../Text";
import { CellContent, type CellValue } from "./CellContent";

export interface DashboardTableColumn<Row> {
  key: string;
  /** Shown before the value, except in the first column. */
  label: string;
  render: (row: Row) => CellValue;
}

interface DashboardTableProps<Row> {
  columns: readonly DashboardTableColumn<Row>[];
  rows: readonly Row[];
  getRowKey: (row: Row) => string | number;
  emptyMessage: string;
  onRowClick?: (row: Row) => void;
}

/** The first column stands alone, the others follow on a line below, each behind its label. */
function Cells<Row>({
  columns: [main, ...others],
  row,
}: {
  columns: DashboardTableProps<Row>["columns"];
  row: Row;
}) {
  return (
    <>
      {main ? <CellContent value={main.render(row)} /> : null}
      {others.length > 0 ? (
        <View className="flex-row flex-wrap gap-x-12 gap-y-4">
          {others.map(({ key, label, render }) => (
            <View key={key} className="max-w-full flex-row items-center gap-4">
              <Text tone="secondary" className="text-13">
                {label}
              </Text>
              <CellContent secondary value={render(row)} />
            </View>
          ))}
        </View>
      ) : null}
    </>
  );
}

interface RowFrameProps {
  hasDivider: boolean;
  onPress?: () => void;
  children: ReactNode;
}

function RowFrame({ hasDivider, onPress, children }: RowFrameProps) {
  const look = cn("gap-4 py-12", hasDivider && "border-m-divider border-t");
  if (!onPress) return <View className={look}>{children}</View>;
  return (
    <Pressable pressScale="none" onPress={onPress} className={cn(look, "active:bg-m-text/5")}>
      {children}
    </Pressable>
  );
}

/** A table on a dashboard's card, as narrow as a phone. */
export function DashboardTable<Row>({
  columns,
  rows,
  getRowKey,
  emptyMessage,
  onRowClick,
}: DashboardTableProps<Row>) {
  if (rows.length === 0)
    return (
      <Text tone="secondary" className="text-13">
        {emptyMessage}
      </Text>
    );
  return (
    <View>
      {rows.map((row, index) => (
        <RowFrame key={getRowKey(row)} hasDivider={index > 0} onPress={onRowClick && (() => onRowClick(row))}>
          <Cells columns={columns} row={row} />
        </RowFrame>
      ))}
    </View>
  );
}
