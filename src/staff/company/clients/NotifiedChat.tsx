import { useEffect } from "react";
import { asArray } from "@/domain/replies";
import { openAdminScreen } from "@/frame/navigation";
import { useConversations } from "@/hooks/conversations";
import { AdminScreenFallback } from "@/ui/staff/AdminScreenFallback";

/** A notification names a conversation. It opens on the page of its client; what nobody knows leads to all clients. */
export function NotifiedChat({ conversation }: { conversation: string }) {
  const list = useConversations({ refetchOnMount: "always" });
  const client = asArray(list.data).find(({ id }) => id === conversation)?.otherUser?.id;
  // A list from before may not know it yet. Without a connection there is no newer one.
  const isLookedUp = client !== undefined || list.isFetchedAfterMount || list.isPaused;
  useEffect(() => {
    if (isLookedUp) openAdminScreen("clients", client ? { client, tab: "messages" } : {});
  }, [isLookedUp, client]);
  return <AdminScreenFallback />;
}
