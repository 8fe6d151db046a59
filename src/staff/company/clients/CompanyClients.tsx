import { useState } from "react";
import { isFormerCompanyClient } from "@/domain/staff/company-client";
import { useLoadedAhead } from "@/frame/later";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { FIRST_TABLE_VIEW } from "@/ui/staff/lists/use-data-table";
import { useOpened } from "@/ui/use-opened";
import { useOpening } from "@/ui/use-opening";
import { CLIENT_PAGES, ClientOfRoute, showClient } from "../../clients/ClientOfRoute";
import { useAdminRouteParams } from "../../frame/route-params";
import { useOwnClients } from "../use-own-clients";
import { ClientTable } from "./ClientTable";
import { CompanyClientEditor } from "./CompanyClientEditor";
import { CompanyClientMessages } from "./CompanyClientMessages";
import { CompanyOfferComposer, type OfferTarget } from "./CompanyOfferComposer";
import { NotifiedChat } from "./NotifiedChat";

/** The company's clients: all of them, or the one whom the address names. */
export function CompanyClients() {
  const { t } = useI18n();
  const { client: shownId, conversation } = useAdminRouteParams();
  const own = useOwnClients(shownId);
  const { company, clients } = own;
  const clientOf = (id: string | null | undefined) => clients.find((client) => client.id === id);
  /** Whose form is open; no id adds a client. */
  const { opened: editing, open: edit, close: closeEditor } = useOpening<{ id: string | null }>();
  const { shown: edited, opening } = useOpened(editing);
  const { opened: offering, open: offer, close: closeOffer } = useOpening<OfferTarget>();
  // Whoever comes back from a client goes on in what they had found.
  const view = useState(FIRST_TABLE_VIEW);

  useLoadedAhead(CLIENT_PAGES);

  const page = () => {
    if (conversation && !shownId) return <NotifiedChat conversation={conversation} />;
    if (!shownId)
      return (
        <ClientTable
          own={own}
          view={view}
          onOpen={({ id }) => showClient(id)}
          onAdd={() => edit({ id: null })}
          onEdit={({ id = null }) => edit({ id })}
          onOffer={() => offer({ clientName: "" })}
        />
      );
    const client = clientOf(shownId);
    return (
      <ClientOfRoute
        reading={own}
        id={shownId}
        client={client}
        viewer="company"
        isFormer={client && isFormerCompanyClient(client, company?.id)}
        onEdit={() => edit({ id: shownId })}
        renderMessages={() => client && <CompanyClientMessages client={client} companyName={company?.name} />}
        formerAction={
          <AdminButton
            variant="primary"
            size="sm"
            startIcon="ph-megaphone"
            onPress={() => offer({ clientId: shownId, clientName: client?.name ?? "" })}
          >
            {t("company.offers.sendOne")}
          </AdminButton>
        }
      />
    );
  };

  return (
    <>
      {page()}
      {edited ? (
        <CompanyClientEditor
          key={opening}
          open={editing !== null}
          onClose={closeEditor}
          companyId={company?.id}
          clientId={edited.id}
          client={clientOf(edited.id) ?? null}
        />
      ) : null}
      <CompanyOfferComposer target={offering} onClose={closeOffer} />
    </>
  );
}
