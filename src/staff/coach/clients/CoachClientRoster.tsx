import { type Dispatch, type SetStateAction, useDeferredValue } from "react";
import { View } from "react-native";
import type { CoachClient } from "@/domain/staff/records";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { AdminEmptyState } from "@/ui/staff/AdminEmptyState";
import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";
import { GLASS_SURFACE_CLASSES } from "@/ui/staff/glass-classes";
import { CoachTableSearchField } from "@/ui/staff/lists/CoachTableSearchField";
import { FilterChips } from "@/ui/staff/lists/FilterChips";
import { useIncrementalRows } from "@/ui/staff/lists/use-incremental-rows";
import { Text } from "@/ui/Text";
import { ClientRow, type RosterActions } from "./ClientRow";
import {
  canOpenChat,
  filterOf,
  offeredFilters,
  type RosterFilter,
  type RosterView,
  rosterRows,
  type UnreadCounts,
} from "./roster";

export interface CoachClientRosterProps {
  clients: readonly CoachClient[];
  loading: boolean;
  /** Null until they are loaded. */
  unreadByClient: UnreadCounts | null;
  /** The parent holds it, as the list is unmounted while a client is open. */
  view: readonly [RosterView, Dispatch<SetStateAction<RosterView>>];
  actions: RosterActions;
}

interface RosterChipsProps extends Pick<CoachClientRosterProps, "clients" | "loading" | "unreadByClient"> {
  filter: RosterFilter;
  onChange: (filter: RosterFilter) => void;
}

const NONE: UnreadCounts = new Map();

/** A component of its own: its counts don't depend on the search, so typing doesn't recalculate them. */
function RosterChips({ clients, loading, unreadByClient, filter, onChange }: RosterChipsProps) {
  const { t } = useI18n();
  const options = offeredFilters(clients, unreadByClient ?? NONE).map(({ value, count }) => ({
    value,
    label: t(`coach.roster.filters.${value}`),
    count: loading || (value === "unread" && !unreadByClient) ? undefined : count,
  }));
  return <FilterChips options={options} value={filter} onChange={onChange} />;
}

/** The coach's clients, to search and to filter. */
export function CoachClientRoster({
  clients,
  loading,
  unreadByClient,
  view: [view, setView],
  actions,
}: CoachClientRosterProps) {
  const { t } = useI18n();
  const unread = unreadByClient ?? NONE;
  // Deferred, so that a long list doesn't slow down typing.
  const shown = useDeferredValue(view);
  const rows = rosterRows(clients, shown, unread);
  const drawn = useIncrementalRows(rows, `${filterOf(shown, clients, unread)} ${shown.search}`);

  const list = () => {
    if (loading) return <AdminSkeleton height={120} />;
    if (rows.length === 0)
      return (
        <AdminEmptyState
          icon="ph-users-three"
          title={t(clients.length === 0 ? "coach.clientList.empty" : "coach.roster.noMatch")}
        />
      );
    return (
      <View className={cn("overflow-hidden", GLASS_SURFACE_CLASSES)}>
        {drawn.map((client, index) => (
          <ClientRow
            key={client.id}
            client={client}
            unreadCount={unread.get(client.id ?? "") ?? 0}
            canMessage={canOpenChat(client, unread)}
            isFirst={index === 0}
            actions={actions}
          />
        ))}
      </View>
    );
  };
  return (
    <View className="gap-12">
      <CoachTableSearchField
        value={view.search}
        onChange={(search) => setView((last) => ({ ...last, search }))}
        placeholder={t("coach.roster.searchPlaceholder")}
      />
      <RosterChips
        clients={clients}
        loading={loading}
        unreadByClient={unreadByClient}
        filter={filterOf(view, clients, unread)}
        onChange={(chosen) => setView((last) => ({ ...last, chosen }))}
      />
      <Text className="text-13 text-m-muted">
        {t(
          "coach.roster.showing",
          loading ? { shown: "—", total: "—" } : { shown: rows.length, total: clients.length },
        )}
      </Text>
      {list()}
    </View>
  );
}
