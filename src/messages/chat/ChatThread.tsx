import type { ReactNode } from "react";
import { View } from "react-native";
import type { Conversation } from "@/domain/messages/records";
import { useChat, useDraft } from "@/hooks/messages/chat";
import { useI18n } from "@/i18n/provider";
import { useEdgeRoom } from "@/ui/edge-room";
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
  /** For whom one writes; see `readerOf`. */
  reader: string;
  /** The signed-in person's id. */
  me: string;
  /** The thread is really seen: its screen is in front, the app too, and nothing lies over it. */
  isInView: boolean;
  composer: Composer;
  emptyText: string;
  emptyIcon?: IconName;
  /** What stands here in place of messages while there is no conversation. */
  children?: ReactNode;
  /** Whether its conversation is about to be there. Writing may begin before, but not where none will come. */
  isComing?: boolean;
  /** How often it looks for new messages; every five seconds if not said. */
  pollMs?: number;
  /** Asks for the conversation that takes the place of one that the other side has cleared. */
  askAnew?: () => unknown;
  /** Neither sounds nor is felt, and its notifications come as ever. */
  isQuiet?: boolean;
  /** Nobody writes here any more: says why, in the field's place. */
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

  const isUnread = thread.data === undefined;
  const failure =
    thread.isError && !isComing ? (
      <LoadFailed text={t("app.messages.loadError")} onRetry={readAgain} />
    ) : null;

  const content = () => {
    if (!conversation) return children;
    if (messages.length > 0)
      return <MessageThread conversation={conversation} messages={messages} me={me} end={failure} />;
    if (failure) return failure;
    return (
      <View className="items-center gap-12 px-32">
        {emptyIcon && !isUnread ? <Icon n={emptyIcon} s={32} className="text-ink-3" /> : null}
        <Text tone="secondary" className="text-center">
          {isUnread ? t("loading") : emptyText}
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
  const edge = useEdgeRoom();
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

/** It alone is drawn with each letter. */
function DraftComposer({ reader, me, onSend, ...composer }: DraftComposerProps) {
  const [draft, write] = useDraft(me, reader);
  return <MessageComposer {...composer} draft={draft} onDraftChange={write} onSubmit={() => onSend(draft)} />;
}
