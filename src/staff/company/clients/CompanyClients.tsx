import { useState } from "react";
import { isFormerCompanyClient } from "@/domain/staff/company-client";
import { usePreload } from "@/frame/lazy";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { FIRST_TABLE_VIEW } from "@/ui/staff/lists/use-data-table";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { CLIENT_PAGES, ClientOfRoute, showClient } from "../../clients/ClientOfRoute";
import { useAdminRouteParams } from "../../frame/route-params";
import { useOwnClients } from "../use-own-clients";
import { ClientTable } from "./ClientTable";
import { CompanyClientEditor } from "./CompanyClientEditor";
import { CompanyClientMessages } from "./CompanyClientMessages";
import { CompanyOfferComposer, type OfferTarget } from "./CompanyOfferComposer";
import { NotifiedChat } from "./NotifiedChat";

/** The company's clients: all of them, or the one in the URL. */
export function CompanyClients() {
  const { t } = useI18n();
  const { client: shownId, conversation } = useAdminRouteParams();
  const own = useOwnClients(shownId);
  const { company, clients } = own;
  const clientOf = (id: string | null | undefined) => clients.find((client) => client.id === id);
  /** The client whose form is open; for a null id it adds one. */
  const { opened: editing, open: edit, close: closeEditor } = useDisclosure<{ id: string | null }>();
  const { shown: edited, opening } = useRetainedValue(editing);
  const { opened: offering, open: offer, close: closeOffer } = useDisclosure<OfferTarget>();
  // Keeps search and filter while a client is open.
  const view = useState(FIRST_TABLE_VIEW);

  usePreload(CLIENT_PAGES);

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
        queryStatus={own}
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
