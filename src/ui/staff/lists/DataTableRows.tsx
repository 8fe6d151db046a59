import { createContext, type ReactNode, useContext, useState } from "react";
import { FlatList, View } from "react-native";
import { KEYBOARD_DISMISS_MODE } from "@/platform/keyboard/keyboard";
import { AboveKeyboard } from "../../AboveKeyboard";
import { useNearScrollEnd } from "../../scroll-end";
import { usePointerEventsOnceSeen } from "../../use-pointer-events-once-seen";
import { AdminButton } from "../AdminButton";
import { GroupedListGroup } from "../grouped-list/GroupedListGroup";
import { GroupedListItemFrame } from "../grouped-list/GroupedListItemFrame";
import { DataTableRow, type DataTableRowProps } from "./DataTableRow";
import type { TableRow } from "./table-column";
import { useIncrementalRows } from "./use-incremental-rows";

export interface RowsProps<Row> {
  rows: readonly TableRow<Row>[];
  /** Shown above the rows, and scrolls with them. */
  header: ReactNode;
  /** Shown instead of rows: the loading, error or empty state. */
  face: ReactNode;
  /** The number of selected rows. */
  footer: ReactNode;
  /** The loading or error state of further rows. */
  rest: ReactNode;
  /** Loads further rows. */
  readRest?: () => void;
  rowProps: (row: TableRow<Row>) => DataTableRowProps<Row>;
  hasMore: boolean;
  showMore: () => void;
}

const placeOf = (rows: readonly { id: string }[]) => rows.map(({ id }) => id).join();

/** For a page that scrolls as a whole: a few rows at once, and a button for the next hundred. */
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
  const drawn = useIncrementalRows(rows, search);
  useNearScrollEnd(() => {
    if (drawn.length === rows.length) readRest?.();
  });
  const touches = usePointerEventsOnceSeen(placeOf(rows));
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

/** A context instead of a prop, so that a change doesn't rerender the rows' content. */
const Touches = createContext<"auto" | "none">("auto");

/** A context instead of a prop of the list, so that typing in the header rerenders neither the list nor its rows. */
const Header = createContext<ReactNode>(null);

const HeaderOfList = () => <View className="gap-12 pb-12">{useContext(Header)}</View>;

interface ScrollingRowProps<Row> extends DataTableRowProps<Row> {
  isFirst: boolean;
  isLast: boolean;
}

/** A separate component, so that it isn't rerendered with every further row. */
function ScrollingRow<Row>({ isFirst, isLast, ...row }: ScrollingRowProps<Row>) {
  return (
    <View pointerEvents={useContext(Touches)}>
      <GroupedListItemFrame isFirst={isFirst} isLast={isLast}>
        <DataTableRow {...row} />
      </GroupedListItemFrame>
    </View>
  );
}

/** A virtualised list that fills the page and scrolls by itself. */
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
    // Shows them as soon as they have loaded, because `onEndReached` isn't called again.
    showMore();
  };
  const touches = usePointerEventsOnceSeen(placeOf(rows));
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
            keyboardDismissMode={KEYBOARD_DISMISS_MODE}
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
