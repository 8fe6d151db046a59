import { useIsFocused } from "expo-router";
import { useEffect, useRef, useState } from "react";
import type { FlatList } from "react-native";
import { asArray } from "@/domain/replies";
import { replaceRoute } from "@/frame/navigation";
import { useConversations } from "@/hooks/messages/conversations";
import { useHasFailedOnline } from "@/hooks/online-status";
import { useQueryStatus } from "@/hooks/query-status";
import { useCoachClientsOverview } from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { useAdminAccount } from "../../frame/admin-account";
import { setAdminRouteParams, useAdminRouteParams } from "../../frame/route-params";
import { useScrollRestoration } from "../../frame/use-scroll-restoration";
import { ChatList } from "./ChatList";
import { ClientChat } from "./ClientChat";
import { type Chat, chatsOf, clientNamed } from "./chats";

const POLL_MS = 10_000;

const show = (client?: string) =>
  setAdminRouteParams({ client, conversation: undefined, checkIn: undefined });

/** The coach's chats with clients: all of them, or the one in the URL. */
export function CoachMessages() {
  const { t } = useI18n();
  const me = useAdminAccount().user?.id;
  const { client, conversation, checkIn } = useAdminRouteParams();
  const [search, setSearch] = useState("");

  const isInFront = useIsFocused();
  const clients = useCoachClientsOverview();
  const list = useConversations({ refetchInterval: isInFront && POLL_MS });
  const queryStatus = useQueryStatus({ clients, list });
  const hasFailedOnline = useHasFailedOnline(clients.error);
  const conversations = asArray(list.data);
  const chats = chatsOf(asArray(clients.data), conversations, t("chat.clientFallback"));
  const requestedClient = clientNamed({ client, conversation }, conversations);
  const open = chats.find(({ id }) => id === requestedClient);
  const rows = useRef<FlatList<Chat>>(null);
  const place = useScrollRestoration(
    (offset) => rows.current?.scrollToOffset({ offset, animated: false }),
    open?.id ?? "",
  );

  // A notification about a member's message to the gym may open this page for its owner. That chat is in the company's
  // workspace, so this redirects there. Only the URL of the page in front can be replaced, so it waits while another
  // page is in front.
  const gymConversation =
    isInFront && conversations.find(({ id, companyId }) => id === conversation && companyId)?.id;
  useEffect(() => {
    if (gymConversation)
      replaceRoute(`/company/messages?conversation=${encodeURIComponent(gymConversation)}`);
  }, [gymConversation]);

  // Replaces the conversation in the URL by its client, as it may be cleared while it is open.
  const clientOfConversation = client || !isInFront ? undefined : open?.id;
  useEffect(() => {
    if (clientOfConversation) setAdminRouteParams({ client: clientOfConversation, conversation: undefined });
  }, [clientOfConversation]);

  // A notification may lead to a client who isn't in the stale lists yet.
  const missing = open ? undefined : (client ?? conversation);
  const { refetch: readClients } = clients;
  const { refetch: readList } = list;
  useEffect(() => {
    if (missing) for (const read of [readClients, readList]) void read({ cancelRefetch: false });
  }, [missing, readClients, readList]);

  // The conversation may have been cleared, or the client's account deleted: the refetched clients tell.
  const isUnlisted = open !== undefined && !open.conversation && list.data !== undefined;
  useEffect(() => {
    if (isUnlisted) void readClients();
  }, [isUnlisted, readClients]);

  if (open && me)
    return (
      <ClientChat
        key={open.id}
        chat={open}
        me={me}
        isCheckIn={checkIn === "1"}
        onGreeted={() => setAdminRouteParams({ checkIn: undefined })}
        onClose={() => show()}
      />
    );
  return (
    <ChatList
      chats={chats}
      queryStatus={queryStatus}
      loadError={hasFailedOnline ? clients.error : null}
      rows={rows}
      place={place}
      search={search}
      onSearch={setSearch}
      onOpen={show}
    />
  );
}
