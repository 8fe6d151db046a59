import { Children, Fragment, isValidElement, type ReactElement, type ReactNode } from "react";
import { View } from "react-native";
import { Text } from "../../Text";
import { textOf } from "../../text-of";
import { AdminIconButton, type AdminIconButtonProps } from "../AdminIconButton";
import { Badge, StatusBadge } from "../Badge";
import type { SwipeAction } from "../grouped-list/SwipeActionButtons";
import { columnId, columnValue, type DataTableColumn } from "./table-column";

const isElement = <Props,>(node: ReactNode, ...types: unknown[]): node is ReactElement<Props> =>
  isValidElement(node) && types.includes(node.type);

const isText = (content: ReactNode): content is string | number =>
  typeof content === "string" || typeof content === "number";

function contentOf<Row>(column: DataTableColumn<Row>, row: Row): ReactNode {
  const value = columnValue(column, row);
  const { cell } = column;
  const content = typeof cell === "function" ? cell({ row, value }) : (cell ?? value);
  if (isText(content as ReactNode)) return String(content);
  return isValidElement(content) || Array.isArray(content) ? (content as ReactNode) : null;
}

/** Unwraps a styled `Text`, so that the row's own style applies. */
export function renderLineCell<Row>(column: DataTableColumn<Row>, row: Row): ReactNode {
  const content = contentOf(column, row);
  return isElement<{ children?: ReactNode }>(content, Text)
    ? (textOf(content.props.children) ?? content)
    : content;
}

const isEmpty = (value: unknown) =>
  value === undefined ||
  value === null ||
  value === "" ||
  value === "—" ||
  (Array.isArray(value) && value.length === 0);

/** Assigns the columns to the places of a row: one is the title, the others are skipped if they are empty. */
export function lineColumns<Row>(columns: readonly DataTableColumn<Row>[], row: Row) {
  const lines = columns.filter(
    (column) => !["actions", "select"].includes(columnId(column)) && !column.meta?.mobileHidden,
  );
  const primary = lines.find(({ meta }) => meta?.mobilePrimary) ?? lines[0];
  const others = lines.filter((column) => column !== primary && !isEmpty(columnValue(column, row)));
  return {
    primary,
    subtitle: others[0],
    middle: others.slice(1, -1),
    trailing: others.length > 1 ? others.at(-1) : undefined,
  };
}

/** A value between the subtitle and the end of a row, after the name of its column, which a badge doesn't need. */
export function MiddleCell<Row>({ column, row }: { column: DataTableColumn<Row>; row: Row }) {
  const content = contentOf(column, row);
  const isNamed = column.header && !isElement(content, Badge, StatusBadge);
  return (
    <View className="max-w-full flex-row items-center gap-4">
      {isNamed ? (
        <Text tone="secondary" numberOfLines={1} className="shrink-0 text-13">
          {column.header}
        </Text>
      ) : null}
      {isText(content) ? (
        <Text numberOfLines={1} className="shrink text-13">
          {content}
        </Text>
      ) : (
        content
      )}
    </View>
  );
}

interface RowActions {
  /** The icon buttons, which become swipe actions. */
  swipes: SwipeAction[];
  /** All other elements, which stay in the row. */
  extras: ReactElement[];
}

function collectActions(node: ReactNode, found: RowActions): RowActions {
  for (const child of Children.toArray(node)) {
    if (isElement<AdminIconButtonProps>(child, AdminIconButton)) {
      const { label, icon, tone, onClick, onPress = onClick, disabled } = child.props;
      const press = onPress as (() => void) | undefined;
      if (!disabled) found.swipes.push({ label, icon, tone, onPress: () => press?.() });
    } else if (isElement<{ children?: ReactNode }>(child, View, Fragment)) {
      collectActions(child.props.children, found);
    } else if (isValidElement(child)) {
      found.extras.push(child);
    }
  }
  return found;
}

export function actionsOf<Row>(columns: readonly DataTableColumn<Row>[], row: Row): RowActions {
  const column = columns.find((candidate) => columnId(candidate) === "actions");
  return collectActions(column && contentOf(column, row), { swipes: [], extras: [] });
}
