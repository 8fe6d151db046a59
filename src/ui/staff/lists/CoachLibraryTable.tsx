import { useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Skeleton } from "../../forms/Skeleton";
import type { IconName } from "../../icon-names";
import { LoadFailed } from "../../LoadFailed";
import { Menu } from "../../menu/Menu";
import { AdminEmptyState } from "../AdminEmptyState";
import { GroupedListRow } from "../grouped-list/GroupedListRow";
import { GroupedListSection } from "../grouped-list/GroupedListSection";
import { CoachTableSearchField } from "./CoachTableSearchField";
import { columnSummary } from "./ColumnSummary";
import { LibraryTile } from "./LibraryTile";
import { type LibraryAction, type LibraryColumn, visibleRows } from "./library-column";
import { SortButton } from "./SortButton";
import { useCoachTableSort } from "./table-sort";
import { useIncrementalRows } from "./use-incremental-rows";

export interface CoachLibraryTableProps<Row> {
  icon: IconName;
  rows: readonly Row[];
  loading?: boolean;
  /** The message if loading has failed. It is only shown if there are no rows. */
  loadError?: string | null;
  onRetry?: () => void;
  emptyMessage: string;
  emptyActionLabel?: string;
  onEmptyAction?: () => void;
  searchPlaceholder: string;
  /** The search text and its setter, if they have to outlive the table. */
  search?: readonly [text: string, change: (text: string) => void];
  /** The result of `useCoachTableSort`, if the order has to outlive the table. */
  order?: ReturnType<typeof useCoachTableSort>;
  getTitle: (row: Row) => string;
  getSubtitle?: (row: Row) => string | null | undefined;
  /** Without it the title is searched. */
  getSearchText?: (row: Row) => string | null | undefined;
  columns: readonly LibraryColumn<Row>[];
  getActions?: (row: Row) => readonly (LibraryAction | null | false)[];
  onOpen?: (row: Row) => void;
  /** False for rows that can't be opened. */
  canOpen?: (row: Row) => boolean;
}

const offered = (actions: readonly (LibraryAction | null | false)[] = []) =>
  actions.filter(
    (action) => action !== null && action !== false && !action.hidden && !action.disabled,
  ) as LibraryAction[];

/** The records of a coach's library, to search, sort and open. */
export function CoachLibraryTable<Row extends { id: string | number }>(props: CoachLibraryTableProps<Row>) {
  const { icon, rows, loading = false, loadError, onRetry, columns, getTitle, getActions } = props;
  const { t } = useI18n();
  const ownSearch = useState("");
  const [query, setQuery] = props.search ?? ownSearch;
  const ownOrder = useCoachTableSort("title");
  const { sort, toggleSort } = props.order ?? ownOrder;
  const [menu, setMenu] = useState<{ row: Row; open: boolean } | null>(null);
  const found = visibleRows(rows, { ...props, query, sort });
  const drawn = useIncrementalRows(found, query);
  const sortable = columns.filter(({ sortValue }) => sortValue);
  const options = [{ key: "title", label: t("coach.library.columns.name") }, ...sortable];

  const list = () => {
    if (loading) return <Skeleton height={96} className="rounded-16" />;
    if (rows.length === 0 && loadError) {
      return <LoadFailed text={loadError} onRetry={() => onRetry?.()} />;
    }
    if (rows.length === 0) {
      return (
        <AdminEmptyState
          icon={icon}
          title={props.emptyMessage}
          actionLabel={props.emptyActionLabel}
          onAction={props.onEmptyAction}
        />
      );
    }
    if (found.length === 0) {
      return <AdminEmptyState icon="ph-magnifying-glass" title={t("coach.library.noMatch")} />;
    }
    return (
      <GroupedListSection>
        {drawn.map((row) => {
          const onOpen = props.canOpen?.(row) === false ? undefined : props.onOpen;
          const actions = offered(getActions?.(row));
          const showMenu = actions.length > 0 ? () => setMenu({ row, open: true }) : undefined;
          return (
            <GroupedListRow
              key={row.id}
              leading={<LibraryTile icon={icon} />}
              title={getTitle(row) || "—"}
              subtitle={props.getSubtitle?.(row) || undefined}
              detail={columnSummary(columns, row)}
              showChevron={Boolean(onOpen)}
              // A tap on a row that can't be opened shows its actions: nobody would look for them behind a long press.
              onPress={onOpen ? () => onOpen(row) : showMenu}
              onLongPress={showMenu}
              swipeActions={actions.map(({ label, icon: sign, tone, onClick }) => ({
                label,
                icon: sign,
                tone: tone === "red" ? "danger" : "default",
                onPress: onClick,
              }))}
            />
          );
        })}
      </GroupedListSection>
    );
  };

  return (
    <View className="gap-10">
      {rows.length > 0 ? (
        <CoachTableSearchField
          value={query}
          onChange={setQuery}
          placeholder={props.searchPlaceholder}
          endAdornment={
            options.length > 1 ? <SortButton options={options} sort={sort} onSort={toggleSort} /> : undefined
          }
        />
      ) : null}
      {list()}
      <Menu
        open={menu?.open ?? false}
        onClose={() => setMenu((current) => current && { ...current, open: false })}
        title={menu ? getTitle(menu.row) : undefined}
        items={(menu ? offered(getActions?.(menu.row)) : []).map((action) => ({
          value: action.key,
          label: action.label,
          icon: action.icon,
          destructive: action.tone === "red",
          isIrreversible: action.isIrreversible,
          onPress: action.onClick,
        }))}
      />
    </View>
  );
}
