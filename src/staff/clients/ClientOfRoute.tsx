import type { ClientPage } from "@/domain/staff/client-access";
import { CLIENT_DETAIL_TABS } from "@/domain/staff/client-texts";
import { later, UsedLater } from "@/frame/later";
import type { useReadings } from "@/hooks/readings";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";
import { setAdminRouteParams, useAdminRouteParams } from "../frame/route-params";
import { useAdminSubpage } from "../frame/screen-header";
import type { CoachClientDetailProps } from "./CoachClientDetail";

const detail = later<CoachClientDetailProps>(
  async () => (await import("./CoachClientDetail")).CoachClientDetail,
);

/** For the list of clients to load ahead. */
export const CLIENT_PAGES = [detail];

export const showClient = (client: string | undefined, tab: ClientPage = "home") =>
  setAdminRouteParams({ client, tab: tab === "home" ? undefined : tab, section: undefined });
const showAll = () => showClient(undefined);

/** How the reading of the list of clients stands. */
type ListReading = Pick<ReturnType<typeof useReadings>, "isUnknown" | "isFailed" | "isRetrying"> & {
  retry: () => unknown;
};

function AwaitedClient({ isFailed, isRetrying, retry }: ListReading) {
  const { t } = useI18n();
  useAdminSubpage({ title: t("chat.clientFallback"), onBack: showAll });
  return isFailed ? (
    <LoadFailed text={t("coach.clientHub.loadFailed")} onRetry={() => void retry()} retrying={isRetrying} />
  ) : (
    <AdminScreenFallback />
  );
}

interface ClientOfRouteProps extends Omit<CoachClientDetailProps, "tab" | "onTabChange" | "onBack"> {
  list: ListReading;
}

/**
 * The client whom the address names, on the page that it names. Only the list says whether somebody has left, and then
 * nearly nothing can be seen or changed. So a client's pages wait for it.
 */
export function ClientOfRoute({ list, ...props }: ClientOfRouteProps) {
  const { tab } = useAdminRouteParams();
  const { id } = props.client;
  if (list.isUnknown || list.isFailed) return <AwaitedClient {...list} />;
  return (
    <UsedLater
      key={id}
      part={detail}
      props={{
        ...props,
        tab: CLIENT_DETAIL_TABS.find((known) => known === tab) ?? "home",
        onTabChange: (next) => showClient(id, next),
        onBack: showAll,
      }}
      meanwhile={<AdminScreenFallback />}
    />
  );
}
