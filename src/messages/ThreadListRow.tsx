import type { Conversation } from "@/domain/messages/records";
import { useI18n } from "@/i18n/provider";
import { Pressable } from "@/ui/Pressable";
import { threadDisplayName } from "./chat/thread-name";
import { ThreadAvatar } from "./ThreadAvatar";
import { ThreadLines } from "./ThreadLines";

interface ThreadListRowProps {
  conversation: Conversation;
  onOpen: (id: string) => void;
}

export function ThreadListRow({ conversation, onOpen }: ThreadListRowProps) {
  const { t } = useI18n();
  const { id, companyId, latestMessage, unreadCount = 0 } = conversation;
  const name = threadDisplayName(conversation, t);
  return (
    <Pressable
      onPress={() => onOpen(id)}
      className="w-full flex-row items-center gap-12 rounded-20 bg-surface-card p-14"
    >
      <ThreadAvatar isCompany={Boolean(companyId)} name={name} size={44} />
      <ThreadLines
        name={name}
        lastAt={latestMessage?.createdAt}
        preview={
          latestMessage?.content ||
          t(companyId ? "app.messages.companyThreadLabel" : "app.messages.coachThreadLabel")
        }
        unread={unreadCount}
      />
    </Pressable>
  );
}
