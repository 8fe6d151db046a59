import { useState } from "react";
import { asArray } from "@/domain/replies";
import { useLoadedAhead } from "@/frame/later";
import { useReadings } from "@/hooks/readings";
import { useCoachClientsOverview } from "@/hooks/staff/coach-clients";
import { useOpened } from "@/ui/use-opened";
import { CLIENT_PAGES, ClientOfRoute, showClient } from "../../clients/ClientOfRoute";
import { useAdminRouteParams } from "../../frame/route-params";
import { ClientEditor } from "./ClientEditor";
import { ClientListPage } from "./ClientListPage";

/** The coach's clients: all of them, or the one whom the address names. */
export function CoachClients() {
  const { client: shownId } = useAdminRouteParams();
  const overview = useCoachClientsOverview();
  const list = useReadings({ overview });
  const clients = asArray(overview.data);
  const clientOf = (id: string | null | undefined) => clients.find((client) => client.id === id);
  /** Whose form is open; no id adds a client. */
  const [editing, setEditing] = useState<{ id: string | null } | null>(null);
  const { shown: edited, opening } = useOpened(editing);

  useLoadedAhead(CLIENT_PAGES);

  return (
    <>
      {shownId ? (
        <ClientOfRoute
          list={list}
          client={clientOf(shownId) ?? { id: shownId }}
          onEdit={() => setEditing({ id: shownId })}
        />
      ) : (
        <ClientListPage onAdd={() => setEditing({ id: null })} onView={({ id }) => showClient(id)} />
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
