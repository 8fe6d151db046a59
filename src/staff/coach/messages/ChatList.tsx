import { type RefObject, useDeferredValue } from "react";
import { FlatList, type ScrollViewProps, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { failureText } from "@/data/device/failure-text";
import type { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { KEYBOARD_DISMISS_MODE } from "@/platform/keyboard/keyboard";
import { AboveKeyboard } from "@/ui/AboveKeyboard";
import { LoadFailed } from "@/ui/LoadFailed";
import { AdminEmptyState } from "@/ui/staff/AdminEmptyState";
import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";
import { CoachTableSearchField } from "@/ui/staff/lists/CoachTableSearchField";
import { Text } from "@/ui/Text";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { ChatRow } from "./ChatRow";
import { type Chat, foundChats } from "./chats";

interface ChatListProps {
  chats: readonly Chat[];
  /** Of the clients and of the conversations. */
  queryStatus: ReturnType<typeof useQueryStatus<"clients" | "list">>;
  /** The last refetch of the clients failed while online: an older list is shown. */
  loadError: Error | null;
  rows: RefObject<FlatList<Chat> | null>;
  /** From `useScrollRestoration`, since the list isn't mounted while a chat is open. */
  place: ScrollViewProps;
  search: string;
  onSearch: (text: string) => void;
  onOpen: (clientId: string) => void;
}

const idOf = ({ id }: Chat) => id;

/** All clients, those with the latest messages at the top. */
export function ChatList({
  chats,
  queryStatus,
  loadError,
  rows,
  place,
  search,
  onSearch,
  onOpen,
}: ChatListProps) {
  const { t } = useI18n();
  const { bottom } = useSafeAreaInsets();
  const searched = useDeferredValue(search);
  const found = foundChats(chats, searched);
  const touches = usePointerEventsOnceSeen(found.map(idOf).join());

  const list = () => {
    if (queryStatus.isFailed)
      return (
        <LoadFailed
          text={t(queryStatus.failures.clients ? "coach.clientList.loadError" : "app.messages.loadError")}
          onRetry={() => void queryStatus.retry()}
          retrying={queryStatus.isRetrying}
        />
      );
    if (queryStatus.isUnknown) return <AdminSkeleton height={120} />;
    return (
      <AboveKeyboard>
        <FlatList
          {...place}
          ref={rows}
          data={found}
          keyExtractor={idOf}
          renderItem={({ item }) => <ChatRow chat={item} onOpen={onOpen} />}
          // Within the list: if that were unmounted, `useScrollRestoration` would keep the old position.
          ListEmptyComponent={
            <AdminEmptyState
              icon="ph-chat-circle-dots"
              title={t(searched.trim() ? "chat.noClientsFound" : "coach.clientList.empty")}
            />
          }
          initialNumToRender={12}
          windowSize={7}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode={KEYBOARD_DISMISS_MODE}
          className="flex-1"
          contentContainerStyle={{ paddingBottom: 16 + bottom, pointerEvents: touches }}
        />
      </AboveKeyboard>
    );
  };
  return (
    <View className="flex-1 gap-12 px-16">
      <CoachTableSearchField
        value={search}
        onChange={onSearch}
        placeholder={t("coach.clientList.searchPlaceholder")}
      />
      {loadError && !queryStatus.isFailed ? (
        <Text role="alert" tone="inherit" className="text-14 text-m-error">
          {failureText(loadError, t("coach.clientList.loadError"))}
        </Text>
      ) : null}
      {list()}
    </View>
  );
}
