import { useIsFocused } from "expo-router";
import { useEffect } from "react";
import { asArray } from "@/domain/replies";
import { openAdminScreen } from "@/frame/navigation";
import { useConversations } from "@/hooks/messages/conversations";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";

/** Opens the conversation of a notification on its client's page. An unknown one leads to all clients. */
export function NotifiedChat({ conversation }: { conversation: string }) {
  const { t } = useI18n();
  const list = useConversations({ refetchOnMount: "always" });
  const client = asArray(list.data).find(({ id }) => id === conversation)?.otherUser?.id;
  const isFailed = client === undefined && list.isError;
  // A stale list may lack it. Offline there is no newer one.
  const isLookedUp = client !== undefined || (list.isFetchedAfterMount && !list.isFetching) || list.isPaused;
  // Not if another page has been opened meanwhile.
  const isDone = useIsFocused() && isLookedUp && !isFailed;
  useEffect(() => {
    if (isDone) openAdminScreen("clients", client ? { client, tab: "messages" } : {});
  }, [isDone, client]);
  if (!isFailed) return <AdminScreenFallback />;
  return (
    <LoadFailed
      text={t("company.clientDetail.messagesOpenError")}
      onRetry={() => list.refetch({ cancelRefetch: false })}
    />
  );
}
