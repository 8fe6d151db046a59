import type { ReactNode } from "react";
import { View } from "react-native";
import type { Conversation } from "@/domain/messages/records";
import { useChat, useDraft } from "@/hooks/chat";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";
import { MessageComposer, type MessageComposerProps } from "./MessageComposer";
import { MessageList } from "./MessageList";
import { TryAgain } from "./TryAgain";
import { useChatFeedback } from "./use-chat-feedback";

type Composer = Pick<MessageComposerProps, "placeholder" | "onFocus" | "onBlur" | "bottomInset">;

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
  /** What stands here in place of messages while there is no conversation. */
  children?: ReactNode;
  /** Its conversation is about to be there: writing may begin. */
  isComing?: boolean;
}

/** A conversation: its messages, and the field below them. */
export function ChatThread({
  conversation,
  reader,
  me,
  isInView,
  composer,
  emptyText,
  children,
  isComing = false,
}: ChatThreadProps) {
  const { t } = useI18n();
  const { thread, messages, send } = useChat({ conversation, me, isInView });
  useChatFeedback({ conversationId: conversation?.id, messages, myId: me, isActive: isInView });

  const isUnread = thread.data === undefined;
  // A new try forgets the error, and this must not blink with each.
  const isFailed = isUnread ? thread.errorUpdatedAt > 0 : thread.isError;
  const failure = isFailed ? <TryAgain refetch={thread.refetch} /> : null;

  const content = () => {
    if (!conversation) return children;
    if (messages.length > 0) return <MessageList messages={messages} me={me} end={failure} />;
    if (failure) return failure;
    return (
      <Text tone="secondary" className="px-32 text-center">
        {isUnread ? t("loading") : emptyText}
      </Text>
    );
  };
  return (
    <>
      <View className="flex-1 justify-center">{content()}</View>
      <DraftComposer
        {...composer}
        key={reader}
        reader={reader}
        me={me}
        disabled={!conversation && !isComing}
        canSubmit={Boolean(conversation)}
        onSend={send}
      />
    </>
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
