import { createContext, type ReactNode, useContext, useState } from "react";
import { FlatList, View } from "react-native";
import { AboveKeyboard } from "../../AboveKeyboard";
import { useNearScrollEnd } from "../../scroll-end";
import { useTouchesOnceSeen } from "../../use-touches-once-seen";
import { AdminButton } from "../AdminButton";
import { GroupedListGroup } from "../grouped-list/GroupedListGroup";
import { GroupedListItemFrame } from "../grouped-list/GroupedListItemFrame";
import { DataTableRow, type DataTableRowProps } from "./DataTableRow";
import type { TableRow } from "./table-column";
import { useDrawnRows } from "./use-drawn-rows";

export interface RowsProps<Row> {
  rows: readonly TableRow<Row>[];
  /** Stands above the rows, and scrolls with them. */
  header: ReactNode;
  /** Stands in place of rows. */
  face: ReactNode;
  /** How many of them are ticked. */
  footer: ReactNode;
  /** Stands where further rows are on their way. */
  rest: ReactNode;
  /** Has them sent on their way. */
  readRest?: () => void;
  rowProps: (row: TableRow<Row>) => DataTableRowProps<Row>;
  hasMore: boolean;
  showMore: () => void;
}

const placeOf = (rows: readonly { id: string }[]) => rows.map(({ id }) => id).join();

/** Within a page that scrolls: a few rows at once, and a button for the next hundred. */
export function RowsOfPage<Row>({
  rows,
  total,
  search,
  header,
  face,
  footer,
  rest,
  readRest,
  rowProps,
  hasMore,
  showMore,
}: RowsProps<Row> & { total: number; search: string }) {
  const drawn = useDrawnRows(rows, search);
  useNearScrollEnd(() => {
    if (drawn.length === rows.length) readRest?.();
  });
  const touches = useTouchesOnceSeen(placeOf(rows));
  const shownOfAll = `${rows.length} / ${total}`;
  return (
    <View className="gap-12">
      {header}
      {face ?? (
        <View pointerEvents={touches}>
          <GroupedListGroup>
            {drawn.map((row) => (
              <DataTableRow key={row.id} {...rowProps(row)} />
            ))}
          </GroupedListGroup>
        </View>
      )}
      {footer || hasMore ? (
        <View className="flex-row items-center justify-between gap-8">
          <View className="shrink">{footer}</View>
          {hasMore ? (
            <AdminButton variant="ghost" size="sm" onPress={showMore}>
              {shownOfAll}
            </AdminButton>
          ) : null}
        </View>
      ) : null}
      {rest}
    </View>
  );
}

/** Beside the rows' own properties, so that they aren't all drawn again for it. */
const Touches = createContext<"auto" | "none">("auto");

/** Beside the list's own, so that a letter typed above the rows draws neither it nor them again. */
const Header = createContext<ReactNode>(null);

const HeaderOfList = () => <View className="gap-12 pb-12">{useContext(Header)}</View>;

interface ScrollingRowProps<Row> extends DataTableRowProps<Row> {
  isFirst: boolean;
  isLast: boolean;
}

/** A component of its own, so that it is drawn once and not with each row that comes after. */
function ScrollingRow<Row>({ isFirst, isLast, ...row }: ScrollingRowProps<Row>) {
  return (
    <View pointerEvents={useContext(Touches)}>
      <GroupedListItemFrame isFirst={isFirst} isLast={isLast}>
        <DataTableRow {...row} />
      </GroupedListItemFrame>
    </View>
  );
}

/** The screen's own scrolling list, which draws what is near. */
export function ScrollingRows<Row>({
  rows,
  header,
  face,
  footer,
  rest,
  readRest,
  rowProps,
  hasMore,
  showMore,
  onRefresh,
}: RowsProps<Row> & { onRefresh?: () => Promise<unknown> }) {
  const [refreshing, setRefreshing] = useState(false);
  const refresh = () => {
    setRefreshing(true);
    const end = () => setRefreshing(false);
    onRefresh?.().then(end, end);
  };
  const readOn = () => {
    readRest?.();
    // They show as soon as they are there, for the end is reached only once.
    showMore();
  };
  const touches = useTouchesOnceSeen(placeOf(rows));
  return (
    <Header value={header}>
      <Touches value={touches}>
        <AboveKeyboard>
          <FlatList
            data={face ? [] : rows}
            keyExtractor={({ id }) => id}
            renderItem={({ item, index }) => (
              <ScrollingRow isFirst={index === 0} isLast={index === rows.length - 1} {...rowProps(item)} />
            )}
            initialNumToRender={20}
            windowSize={7}
            removeClippedSubviews
            onEndReached={hasMore ? showMore : readRest && readOn}
            onEndReachedThreshold={0.5}
            keyboardDismissMode="on-drag"
            keyboardShouldPersistTaps="handled"
            refreshing={refreshing}
            onRefresh={onRefresh && (refreshing ? () => undefined : refresh)}
            ListHeaderComponent={HeaderOfList}
            ListEmptyComponent={<View>{face}</View>}
            ListFooterComponent={
              <View className="gap-12 pt-12 pb-40">
                {footer}
                {rest}
              </View>
            }
            className="flex-1"
          />
        </AboveKeyboard>
      </Touches>
    </Header>
  );
}
