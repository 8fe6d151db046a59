import { useIsFocused } from "expo-router";
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { personAsReader, readerOf } from "@/domain/messages/records";
import type { CurrentUser } from "@/domain/records";
import { asArray } from "@/domain/replies";
import { useShell } from "@/frame/shell-context";
import { useMe } from "@/hooks/me";
import { useConversations } from "@/hooks/messages/conversations";
import { useHasFailedOnline } from "@/hooks/online-status";
import { useI18n } from "@/i18n/provider";
import { useIsAppVisible } from "@/platform/lifecycle/visibility";
import { AboveKeyboard } from "@/ui/AboveKeyboard";
import { useBackKey } from "@/ui/back-key";
import { LoadFailed } from "@/ui/LoadFailed";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { type ConversationAction, ConversationActions } from "./ConversationActions";
import { ChatThread } from "./chat/ChatThread";
import { threadDisplayName } from "./chat/thread-name";
import { MessagesHeader } from "./MessagesHeader";
import { NoCoachThread } from "./NoCoachThread";
import { ThreadListRow } from "./ThreadListRow";
import { useBeginGymThread, useCoachThread } from "./use-coach-thread";
import { useOpenThread } from "./use-open-thread";

/** The client's chat with the coach, and with the gym where there is one. */
export function MessagesTabScreen() {
  const { me } = useShell();
  return me?.id ? <Messages key={me.id} me={me} myId={me.id} /> : null;
}

function Messages({ me, myId }: { me: CurrentUser; myId: string }) {
  const { t } = useI18n();
  const { top, bottom } = useSafeAreaInsets();
  const { S, goTab, hasCoach } = useShell();
  const isFocused = useIsFocused();
  // A sheet may cover the chat: a workout stays open over it.
  const isInView = useIsAppVisible() && isFocused && S.sheet === null;

  const list = useConversations();
  // Without a coach only the gym's thread is shown. While `me` is being fetched, the client may have got a new coach.
  const { isFetching: mayHaveCoach } = useMe();
  const threads = asArray(list.data).filter(({ companyId }) => hasCoach || mayHaveCoach || companyId);
  // The thread with the newest message moves to the top, which may be under a finger.
  const touches = usePointerEventsOnceSeen(threads.map(({ id }) => id).join());
  const { opened: overlay, open: openOverlay, close: closeOverlay } = useDisclosure<ConversationAction>();
  const coach = useCoachThread({
    coach: me.coach,
    threads: list.data === undefined ? undefined : threads,
    isInView,
    isPaused: overlay?.action === "clear",
  });
  const beginGymThread = useBeginGymThread();
  const readerOfCoach = coach.thread ? readerOf(coach.thread) : personAsReader(me.coach?.id ?? "");
  const refetchThreads = () => list.refetch({ cancelRefetch: false });
  const { isRequestPending, isUnknown, isCoachOpen, choose, stayWithCoach, close, ...asked } = useOpenThread({
    me: myId,
    threads,
    coachReader: readerOfCoach,
    isCoachComing: coach.isComing,
    refetchThreads,
  });
  const isUnloaded = list.data === undefined;
  // Without a coach, the client is here for a chat: if none is open, it hasn't been loaded yet. With one, the requested
  // conversation may be the gym's.
  const isWaiting =
    (!hasCoach && !asked.open?.companyId && (isRequestPending || threads.length === 0)) ||
    (isUnloaded && isUnknown);
  const open = isWaiting ? undefined : asked.open;

  const isList = isWaiting || (!open && !isCoachOpen);
  const canGoToList = !isList && threads.some((thread) => thread !== open);
  useBackKey(isFocused && canGoToList, () => {
    close();
    return true;
  });

  // The coach is known before their conversation is.
  const name = (!open && me.coach?.name) || threadDisplayName(open, t);
  const hasFailedOnline = useHasFailedOnline(list.error);
  const isMissing = isUnloaded || isWaiting;
  const failure =
    list.isError && (isMissing || hasFailedOnline) ? (
      <LoadFailed text={t("app.messages.loadError")} onRetry={refetchThreads} />
    ) : null;
  const placeholder = () => {
    if (isUnloaded) return failure ?? <Loading />;
    return coach.isComing ? <Loading /> : <NoCoachThread />;
  };

  return (
    <View className="flex-1 bg-m-bg" style={{ paddingTop: top }}>
      <AboveKeyboard>
        <MessagesHeader
          isList={isList}
          conversation={open}
          name={name}
          onBack={canGoToList ? close : () => goTab("day")}
          onActions={() => open && openOverlay({ action: "menu", conversation: open })}
        />
        {isList ? (
          <ScrollView
            className="flex-1"
            contentContainerStyle={{
              gap: 8,
              padding: 16,
              paddingBottom: 16 + bottom,
              pointerEvents: touches,
            }}
          >
            {isWaiting
              ? null
              : threads.map((thread) => (
                  <ThreadListRow key={thread.id} conversation={thread} onOpen={choose} />
                ))}
            {failure ?? (isWaiting ? <Loading /> : null)}
          </ScrollView>
        ) : (
          <ChatThread
            conversation={open}
            reader={open ? readerOf(open) : readerOfCoach}
            me={myId}
            isInView={isInView}
            isComing={coach.isComing || (isUnloaded && Boolean(me.coach?.id))}
            askAnew={open?.companyId ? () => beginGymThread(open) : undefined}
            emptyText={t("app.messages.empty")}
            composer={{
              placeholder: t("app.messages.inputPlaceholderNamed", { name }),
              onFocus: open ? undefined : stayWithCoach,
            }}
          >
            {placeholder()}
          </ChatThread>
        )}
      </AboveKeyboard>
      <ConversationActions
        open={overlay}
        onOpen={openOverlay}
        onClose={closeOverlay}
        onCleared={(cleared) => (cleared.companyId ? beginGymThread(cleared) : coach.beginAnew())}
      />
    </View>
  );
}

function Loading() {
  const { t } = useI18n();
  return (
    <Text tone="secondary" className="text-center">
      {t("loading")}
    </Text>
  );
}
