import { useState } from "react";
import { asArray } from "@/domain/replies";
import { usePreload } from "@/frame/lazy";
import { useQueryStatus } from "@/hooks/query-status";
import { useCoachClientsOverview } from "@/hooks/staff/coach-clients";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { CLIENT_PAGES, ClientOfRoute, showClient } from "../../clients/ClientOfRoute";
import { useAdminRouteParams } from "../../frame/route-params";
import { ClientEditor } from "./ClientEditor";
import { ClientListPage } from "./ClientListPage";
import { FIRST_VIEW } from "./roster";

/** The coach's clients: all of them, or the one in the URL. */
export function CoachClients() {
  const { client: shownId } = useAdminRouteParams();
  const list = useCoachClientsOverview();
  const queryStatus = useQueryStatus({ list });
  const clients = asArray(list.data);
  const clientOf = (id: string | null | undefined) => clients.find((client) => client.id === id);
  /** The client whose form is open; for a null id it adds one. */
  const { opened: editing, open: openEditor, close: closeEditor } = useDisclosure<{ id: string | null }>();
  const { shown: edited, opening } = useRetainedValue(editing);
  // Keeps search and filter while a client is open.
  const view = useState(FIRST_VIEW);

  usePreload(CLIENT_PAGES);

  return (
    <>
      {shownId ? (
        <ClientOfRoute
          queryStatus={{ ...queryStatus, list }}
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
