import type { ReactNode } from "react";
import { View } from "react-native";
import type { Conversation } from "@/domain/messages/records";
import { useChat, useDraft } from "@/hooks/messages/chat";
import { useHasFailedOnline } from "@/hooks/online-status";
import { useI18n } from "@/i18n/provider";
import { useBottomInset } from "@/ui/bottom-inset";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { LoadFailed } from "@/ui/LoadFailed";
import { Text } from "@/ui/Text";
import { MessageComposer, type MessageComposerProps } from "./MessageComposer";
import { MessageThread } from "./MessageThread";
import { useChatFeedback } from "./use-chat-feedback";

type Composer = Pick<MessageComposerProps, "placeholder" | "bottomInset" | "onFocus">;

interface ChatThreadProps {
  conversation: Conversation | null | undefined;
  /** The recipient's key, see `readerOf`. */
  reader: string;
  /** The signed-in person's id. */
  me: string;
  /** The thread is visible: screen and app are in front, and nothing covers them. */
  isInView: boolean;
  composer: Composer;
  emptyText: string;
  emptyIcon?: IconName;
  /** Shown instead of messages while there is no conversation. */
  children?: ReactNode;
  /**
   * Whether the conversation is still being loaded or created. A draft can be written meanwhile, but not if none will
   * come.
   */
  isComing?: boolean;
  /** The polling interval for new messages; five seconds by default. */
  pollMs?: number;
  /** Requests the conversation that replaces one cleared by the other side. */
  askAnew?: () => unknown;
  /** No sounds and no haptics, and its notifications are shown as if it weren't open. */
  isQuiet?: boolean;
  /** Replaces the field by the reason why nobody can write here any more. */
  closed?: string;
}

/** A conversation: its messages, and the field below them. */
export function ChatThread({
  conversation,
  reader,
  me,
  isInView,
  composer,
  emptyText,
  emptyIcon,
  children,
  isComing,
  pollMs,
  askAnew,
  isQuiet = false,
  closed,
}: ChatThreadProps) {
  const { t } = useI18n();
  const { thread, messages, send, readAgain } = useChat({ conversation, me, isInView, pollMs, askAnew });
  useChatFeedback({
    conversationId: conversation?.id,
    messages,
    myId: me,
    isActive: isInView && !isQuiet,
  });

  const hasFailedOnline = useHasFailedOnline(thread.error);
  const isUnloaded = thread.data === undefined;
  const failure =
    thread.isError && !isComing ? (
      <LoadFailed text={t("app.messages.loadError")} onRetry={readAgain} />
    ) : null;

  const content = () => {
    if (!conversation) return children;
    const end = isUnloaded || hasFailedOnline ? failure : null;
    if (messages.length > 0)
      return <MessageThread conversation={conversation} messages={messages} me={me} end={end} />;
    if (failure) return failure;
    return (
      <View className="items-center gap-12 px-32">
        {emptyIcon && !isUnloaded ? <Icon n={emptyIcon} s={32} className="text-ink-3" /> : null}
        <Text tone="secondary" className="text-center">
          {isUnloaded ? t("loading") : emptyText}
        </Text>
      </View>
    );
  };
  return (
    <>
      <View className="flex-1 justify-center">{content()}</View>
      {closed ? (
        <ClosedLine {...composer}>{closed}</ClosedLine>
      ) : (
        <DraftComposer
          {...composer}
          key={reader}
          reader={reader}
          me={me}
          disabled={!conversation && isComing === false}
          canSubmit={Boolean(conversation)}
          onSend={send}
        />
      )}
    </>
  );
}

function ClosedLine({ bottomInset = true, children }: Pick<Composer, "bottomInset"> & { children: string }) {
  const edge = useBottomInset();
  return (
    <View
      className="border-m-divider border-t bg-m-paper px-16 pt-16"
      style={{ paddingBottom: 16 + (bottomInset ? edge : 0) }}
    >
      <Text tone="secondary" className="text-center text-14">
        {children}
      </Text>
    </View>
  );
}

interface DraftComposerProps extends Composer {
  reader: string;
  me: string;
  disabled: boolean;
  canSubmit: boolean;
  onSend: (content: string) => void;
}

/** A separate component, so that typing rerenders nothing else. */
function DraftComposer({ reader, me, onSend, ...composer }: DraftComposerProps) {
  const [draft, write] = useDraft(me, reader);
  return <MessageComposer {...composer} draft={draft} onDraftChange={write} onSubmit={() => onSend(draft)} />;
}
