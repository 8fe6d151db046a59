import type { QueryClient, QueryKey } from "@tanstack/react-query";
import type { Message } from "@/domain/messages/records";
import { asArray } from "@/domain/replies";
import { isoNow } from "@/platform/clock";
import { changesOn } from "@/sync/cache/optimistic-updates";

type Thread = Message[] | { data?: Message[] | null } | null | undefined;

/** The messages of a cached thread, the oldest first. */
export const threadMessagesFromCache = (thread: unknown): Message[] => asArray(thread as Thread);

/**
 * Changes the messages of a thread and keeps its format, a list or a reply. One that was never fetched becomes a reply.
 */
export function withMessages(thread: unknown, change: (messages: Message[]) => Message[]): unknown {
  const next = change(threadMessagesFromCache(thread));
  if (Array.isArray(thread)) return next;
  if (typeof thread === "object" && thread !== null) return { ...thread, data: next };
  return { success: true, data: next, message: "OK", timestamp: isoNow() };
}

// Ready for use: no screen needs it yet.
/** Commits a change to a cached thread, for example a message that a push has brought. */
export const patchThreadCache = (
  client: QueryClient,
  key: QueryKey,
  change: (messages: Message[]) => Message[],
): void => changesOn(client).write((cache) => cache.update(key, (thread) => withMessages(thread, change)));
