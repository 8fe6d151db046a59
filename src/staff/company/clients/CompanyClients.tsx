import { useState } from "react";
import { isFormerCompanyClient } from "@/domain/company-client";
import { CLIENT_DETAIL_TABS } from "@/domain/day/client-texts";
import { later, UsedLater, useLoadedAhead } from "@/frame/later";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminButton } from "@/ui/staff/AdminButton";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { useOpened } from "@/ui/use-opened";
import type { CoachClientDetailProps } from "../../clients/CoachClientDetail";
import { setAdminRouteParams, useAdminRouteParams } from "../../frame/route-params";
import { useAdminSubpage } from "../../frame/screen-header";
import { useOwnClients } from "../use-own-clients";
import { ClientTable } from "./ClientTable";
import { CompanyClientEditor } from "./CompanyClientEditor";
import { CompanyClientMessages } from "./CompanyClientMessages";
import { CompanyOfferComposer, type OfferTarget } from "./CompanyOfferComposer";
import { NotifiedChat } from "./NotifiedChat";

type Tab = (typeof CLIENT_DETAIL_TABS)[number];

const detail = later<CoachClientDetailProps>(
  async () => (await import("../../clients/CoachClientDetail")).CoachClientDetail,
);
const AHEAD = [detail];

const show = (client: string | undefined, tab: Tab = "home") =>
  setAdminRouteParams({ client, tab: tab === "home" ? undefined : tab, section: undefined });
const showAll = () => show(undefined);

interface MissingClientProps {
  own: ReturnType<typeof useOwnClients>;
}

/** Only the list says who has left, and of them nothing can be changed. So a client's page waits for it. */
function AwaitedClient({ own: { isFailed, isRetrying, retry } }: MissingClientProps) {
  const { t } = useI18n();
  useAdminSubpage({ title: t("chat.clientFallback"), onBack: showAll });
  return isFailed ? (
    <LoadFailed text={t("coach.clientHub.loadFailed")} onRetry={retry} retrying={isRetrying} />
  ) : (
    <AdminScreenFallback />
  );
}

/** The company's clients: all of them, or the one whom the address names. */
export function CompanyClients() {
  const { t } = useI18n();
  const { client: shownId, tab, conversation } = useAdminRouteParams();
  const own = useOwnClients(shownId);
  const { company, clients } = own;
  const clientOf = (id: string | null | undefined) => clients.find((client) => client.id === id);
  /** Whose form is open; no id adds a client. */
  const [editing, setEditing] = useState<{ id: string | null } | null>(null);
  const { shown: edited, opening } = useOpened(editing);
  const [offering, setOffering] = useState<OfferTarget | null>(null);

  useLoadedAhead(AHEAD);

  const page = () => {
    if (conversation && !shownId) return <NotifiedChat conversation={conversation} />;
    if (!shownId)
      return (
        <ClientTable
          own={own}
          onOpen={({ id }) => show(id)}
          onAdd={() => setEditing({ id: null })}
          onEdit={({ id = null }) => setEditing({ id })}
          onOffer={() => setOffering({ clientName: "" })}
        />
      );
    if (own.isUnknown || own.isFailed) return <AwaitedClient own={own} />;
    const client = clientOf(shownId) ?? { id: shownId };
    return (
      <UsedLater
        key={shownId}
        part={detail}
        props={{
          client,
          viewer: "company",
          isFormer: isFormerCompanyClient(client, company?.id),
          tab: CLIENT_DETAIL_TABS.find((known) => known === tab) ?? "home",
          onTabChange: (next) => show(shownId, next),
          onBack: showAll,
          onEdit: () => setEditing({ id: shownId }),
          renderMessages: () => <CompanyClientMessages client={client} companyName={company?.name} />,
          formerAction: (
            <AdminButton
              variant="primary"
              size="sm"
              startIcon="ph-megaphone"
              onPress={() => setOffering({ clientId: shownId, clientName: client.name ?? "" })}
            >
              {t("company.offers.sendOne")}
            </AdminButton>
          ),
        }}
        meanwhile={<AdminScreenFallback />}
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
          onClose={() => setEditing(null)}
          companyId={company?.id}
          clientId={edited.id}
          client={clientOf(edited.id) ?? null}
        />
      ) : null}
      <CompanyOfferComposer target={offering} onClose={() => setOffering(null)} />
    </>
  );
}
