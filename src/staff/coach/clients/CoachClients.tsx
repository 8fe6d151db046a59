import { useState } from "react";
import { asArray } from "@/domain/replies";
import { useLoadedAhead } from "@/frame/later";
import { useReadings } from "@/hooks/readings";
import { useCoachClientsOverview } from "@/hooks/staff/coach-clients";
import { useOpened } from "@/ui/use-opened";
import { useOpening } from "@/ui/use-opening";
import { CLIENT_PAGES, ClientOfRoute, showClient } from "../../clients/ClientOfRoute";
import { useAdminRouteParams } from "../../frame/route-params";
import { ClientEditor } from "./ClientEditor";
import { ClientListPage } from "./ClientListPage";
import { FIRST_VIEW } from "./roster";

/** The coach's clients: all of them, or the one whom the address names. */
export function CoachClients() {
  const { client: shownId } = useAdminRouteParams();
  const list = useCoachClientsOverview();
  const reading = useReadings({ list });
  const clients = asArray(list.data);
  const clientOf = (id: string | null | undefined) => clients.find((client) => client.id === id);
  /** Whose form is open; no id adds a client. */
  const { opened: editing, open: openEditor, close: closeEditor } = useOpening<{ id: string | null }>();
  const { shown: edited, opening } = useOpened(editing);
  // Whoever comes back from a client goes on in what they had found.
  const view = useState(FIRST_VIEW);

  useLoadedAhead(CLIENT_PAGES);

  return (
    <>
      {shownId ? (
        <ClientOfRoute
          reading={{ ...reading, list }}
          id={shownId}
          client={clientOf(shownId)}
          onEdit={() => openEditor({ id: shownId })}
        />
      ) : (
        <ClientListPage
          view={view}
          onAdd={() => openEditor({ id: null })}
          onView={({ id }) => showClient(id)}
        />
      )}
      {edited ? (
        <ClientEditor
          key={opening}
          open={editing !== null}
          onClose={closeEditor}
          clientId={edited.id}
          client={clientOf(edited.id) ?? null}
        />
      ) : null}
    </>
  );
}
