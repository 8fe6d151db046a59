import { useState } from "react";
import { CLIENT_DETAIL_TABS } from "@/domain/day/client-texts";
import { asArray } from "@/domain/replies";
import { later, UsedLater, useLoadedAhead } from "@/frame/later";
import { useCoachClientsOverview } from "@/hooks/staff/coach-clients";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { useOpened } from "@/ui/use-opened";
import type { CoachClientDetailProps } from "../../clients/CoachClientDetail";
import { setAdminRouteParams, useAdminRouteParams } from "../../frame/route-params";
import { ClientEditor } from "./ClientEditor";
import { ClientListPage } from "./ClientListPage";

type Tab = (typeof CLIENT_DETAIL_TABS)[number];

const detail = later<CoachClientDetailProps>(
  async () => (await import("../../clients/CoachClientDetail")).CoachClientDetail,
);
const AHEAD = [detail];

const show = (client: string | undefined, tab: Tab = "home") =>
  setAdminRouteParams({ client, tab: tab === "home" ? undefined : tab, section: undefined });

/** The coach's clients: all of them, or the one whom the address names. */
export function CoachClients() {
  const { client: shownId, tab } = useAdminRouteParams();
  const clients = asArray(useCoachClientsOverview().data);
  const clientOf = (id: string | null | undefined) => clients.find((client) => client.id === id);
  /** Whose form is open; no id adds a client. */
  const [editing, setEditing] = useState<{ id: string | null } | null>(null);
  const { shown: edited, opening } = useOpened(editing);

  useLoadedAhead(AHEAD);

  return (
    <>
      {shownId ? (
        <UsedLater
          key={shownId}
          part={detail}
          props={{
            client: clientOf(shownId) ?? { id: shownId },
            tab: CLIENT_DETAIL_TABS.find((known) => known === tab) ?? "home",
            onTabChange: (next) => show(shownId, next),
            onBack: () => show(undefined),
            onEdit: () => setEditing({ id: shownId }),
          }}
          meanwhile={<AdminScreenFallback />}
        />
      ) : (
        <ClientListPage onAdd={() => setEditing({ id: null })} onView={({ id }) => show(id)} />
      )}
      {edited ? (
        <ClientEditor
          key={opening}
          open={editing !== null}
          onClose={() => setEditing(null)}
          clientId={edited.id}
          client={clientOf(edited.id) ?? null}
        />
      ) : null}
    </>
  );
}
