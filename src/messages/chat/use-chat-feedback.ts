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
  /** The chat is really seen. */
  isActive: boolean;
}

/** Tells the app which conversation is open, and lets each new message be felt and heard. */
export function useChatFeedback({ conversationId, messages, myId, isActive }: ChatFeedback): void {
  useEffect(() => {
    if (!isActive || !conversationId) return;
    setOpenConversationId(conversationId);
    return () => setOpenConversationId(null);
  }, [isActive, conversationId]);

  const last = messages.at(-1);
  const lastId = last?.id;
  const isMine = last !== undefined && isFrom(myId, last);

  // A message that fails and goes leaves an older one last, which nobody wants to hear again.
  const heard = useRef<{ conversationId: typeof conversationId; ids: Set<string> } | null>(null);
  const greet = useEffectEvent(() => {
    const known = heard.current;
    const before = known?.conversationId === conversationId ? known?.ids : null;
    heard.current = { conversationId, ids: new Set([...(before ?? []), ...messages.map(({ id }) => id)]) };
    if (!lastId || !before || before.has(lastId)) return;
    void (isMine ? haptics.light() : haptics.medium());
    if (isMine) chatSounds.sent();
    else chatSounds.received();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new last message is greeted once
  useEffect(() => {
    if (isActive && lastId) greet();
  }, [isActive, conversationId, lastId, isMine]);
}
