import { useIsFocused } from "expo-router";
import { useEffect } from "react";
import { asArray } from "@/domain/replies";
import { openAdminScreen } from "@/frame/navigation";
import { useConversations } from "@/hooks/messages/conversations";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";

/** A notification names a conversation. It opens on the page of its client; what nobody knows leads to all clients. */
export function NotifiedChat({ conversation }: { conversation: string }) {
  const { t } = useI18n();
  const list = useConversations({ refetchOnMount: "always" });
  const client = asArray(list.data).find(({ id }) => id === conversation)?.otherUser?.id;
  const isFailed = client === undefined && list.isError;
  // A list from before may not know it yet. Without a connection there is no newer one.
  const isLookedUp = client !== undefined || (list.isFetchedAfterMount && !list.isFetching) || list.isPaused;
  // Whoever has gone on to another page meanwhile stays there.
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
