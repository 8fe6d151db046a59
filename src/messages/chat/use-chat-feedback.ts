import { useEffect, useEffectEvent, useRef } from "react";
import { setOpenConversationId } from "@/data/device/conversation-requests";
import { isFrom, type Message } from "@/domain/messages/records";
import { haptics } from "@/ui/haptics";
import { chatSounds } from "@/ui/sounds";

interface ChatFeedback {
  conversationId: string | null | undefined;
  /** The thread, oldest first. */
  messages: readonly Message[];
  myId: string | null | undefined;
  /** The chat is visible. */
  isActive: boolean;
}

/** Registers the open conversation, and plays a sound and a haptic for each new message. */
export function useChatFeedback({ conversationId, messages, myId, isActive }: ChatFeedback): void {
  useEffect(() => {
    if (!isActive || !conversationId) return;
    setOpenConversationId(conversationId);
    return () => setOpenConversationId(null);
  }, [isActive, conversationId]);

  const last = messages.at(-1);
  const lastId = last?.id;
  const isMine = last !== undefined && isFrom(myId, last);

  // All messages so far. When a failed message is removed, an older one is the last again, and must not be announced
  // twice.
  const announced = useRef<{ conversationId: typeof conversationId; ids: Set<string> } | null>(null);
  const announceLast = useEffectEvent(() => {
    const known = announced.current;
    const before = known?.conversationId === conversationId ? known?.ids : null;
    announced.current = {
      conversationId,
      ids: new Set([...(before ?? []), ...messages.map(({ id }) => id)]),
    };
    if (!lastId || !before || before.has(lastId)) return;
    void (isMine ? haptics.light() : haptics.medium());
    if (isMine) chatSounds.sent();
    else chatSounds.received();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new last message is announced once
  useEffect(() => {
    if (isActive && lastId) announceLast();
  }, [isActive, conversationId, lastId, isMine]);
}
