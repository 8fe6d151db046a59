import type { UseQueryResult } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useState } from "react";
import type { ClientPage } from "@/domain/staff/client-access";
import { CLIENT_DETAIL_TABS } from "@/domain/staff/client-texts";
import type { CoachClient } from "@/domain/staff/records";
import { LazyScreen, lazyPart } from "@/frame/lazy";
import type { useQueryStatus } from "@/hooks/query-status";
import { useRefetchClientsOnRefusal } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminEmptyState } from "@/ui/staff/AdminEmptyState";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { setAdminRouteParams, useAdminRouteParams } from "../frame/route-params";
import { useAdminSubpage } from "../frame/screen-header";
import type { CoachClientDetailProps } from "./CoachClientDetail";

const detail = lazyPart<CoachClientDetailProps>(
  async () => (await import("./CoachClientDetail")).CoachClientDetail,
);

/** The list of clients preloads these. */
export const CLIENT_PAGES = [detail];

export const showClient = (client: string | undefined, tab: ClientPage = "home") =>
  setAdminRouteParams({ client, tab: tab === "home" ? undefined : tab, section: undefined });
const showAll = () => showClient(undefined);

/** The state of the client list's query. */
type ListStatus = Pick<ReturnType<typeof useQueryStatus>, "isUnknown" | "isFailed" | "isRetrying"> & {
  retry: () => unknown;
  list: Pick<UseQueryResult, "dataUpdatedAt" | "isError" | "refetch">;
};

/**
 * For a client who isn't in the list. A list fetched before the page was opened may lack new clients, so it is
 * refetched.
 */
function AwaitedClient({
  isUnknown,
  isFailed,
  isRetrying,
  retry,
  list,
  openedAt,
}: ListStatus & { openedAt: number }) {
  const { t } = useI18n();
  useAdminSubpage({ title: t("chat.clientFallback"), onBack: showAll });
  const isOld = !isUnknown && list.dataUpdatedAt < openedAt;
  const readAgain = useEffectEvent(() => void list.refetch({ cancelRefetch: false }));
  useEffect(() => {
    if (isOld) readAgain();
  }, [isOld]);

  if (isFailed || (isOld && list.isError))
    return (
      <LoadFailed text={t("coach.clientHub.loadFailed")} onRetry={() => void retry()} retrying={isRetrying} />
    );
  if (isUnknown || isOld) return <AdminScreenFallback />;
  return (
    <AdminEmptyState
      icon="ph-users-three"
      title={t("coach.clientHub.notYours")}
      body={t("coach.clientHub.notYoursBody")}
      actionLabel={t("adminx.backToClients")}
      onAction={showAll}
    />
  );
}

interface ClientOfRouteProps
  extends Omit<CoachClientDetailProps, "client" | "tab" | "onTabChange" | "onBack"> {
  queryStatus: ListStatus;
  id: string;
  /** Undefined if the list doesn't contain them. */
  client: CoachClient | undefined;
}

/**
 * The client and the page that the URL names. Only the list of clients says whether somebody has left, and then hardly
 * anything can be seen or changed. So the pages wait for it.
 */
export const ClientOfRoute = (props: ClientOfRouteProps) => <OpenedClient key={props.id} {...props} />;

function OpenedClient({ queryStatus, id, client, ...props }: ClientOfRouteProps) {
  const { tab, section } = useAdminRouteParams();
  useRefetchClientsOnRefusal({ id, workspace: props.viewer ?? "coach", page: `${tab} ${section}` });
  const [openedAt] = useState(now);
  if (!client || queryStatus.isUnknown || queryStatus.isFailed)
    return <AwaitedClient {...queryStatus} openedAt={openedAt} />;
  return (
    <LazyScreen
      part={detail}
      props={{
        ...props,
        client,
        tab: CLIENT_DETAIL_TABS.find((known) => known === tab) ?? "home",
        onTabChange: (next) => showClient(id, next),
        onBack: showAll,
      }}
      fallback={<AdminScreenFallback />}
    />
  );
}
