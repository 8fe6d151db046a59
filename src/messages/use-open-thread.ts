import { useLocalSearchParams } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";
import {
  subscribeToComposerDraftRequests,
  subscribeToConversationRequests,
  takeRequestedComposerDraft,
  takeRequestedConversation,
} from "@/data/device/conversation-requests";
import { changeDraft } from "@/data/device/pending-messages";
import { withRequestedText } from "@/domain/messages/pending";
import { type Conversation, readerOf } from "@/domain/messages/records";

interface Chosen {
  /** The requested conversation. */
  id: string | null;
  /** The recipient's key, see `readerOf`: it stays the same when a cleared conversation comes back with another id. */
  reader: string | null;
}

const NONE: Chosen = { id: null, reader: null };

interface OpenThread {
  me: string;
  threads: readonly Conversation[];
  coachReader: string;
  /** The coach's conversation is being created: no other one is opened instead. */
  isCoachComing: boolean;
  /** Refetches the conversations. Resolves when that has succeeded or failed. */
  refetchThreads: () => Promise<unknown>;
}

/** The open conversation, including requests from other screens. */
export function useOpenThread({ me, threads, coachReader, isCoachComing, refetchThreads }: OpenThread) {
  const { id: idInUrl } = useLocalSearchParams();
  const [chosen, setChosen] = useState<Chosen>(() => ({
    id: takeRequestedConversation() ?? (typeof idInUrl === "string" ? idInUrl : null),
    reader: null,
  }));
  // Refetching, because the cached list may lack the requested conversation.
  const [isRequestPending, setIsRequestPending] = useState(chosen.id !== null);
  const refetchForRequest = async () => {
    setIsRequestPending(true);
    await refetchThreads();
    setIsRequestPending(false);
  };

  const takeRequests = useEffectEvent(() => {
    const id = takeRequestedConversation();
    if (id) setChosen({ id, reader: null });
    if (id || isRequestPending) void refetchForRequest();
    const text = takeRequestedComposerDraft();
    if (!text) return;
    changeDraft(me, coachReader, (draft) => withRequestedText(draft, text));
    setChosen({ id: null, reader: coachReader });
  });
  useEffect(() => {
    takeRequests();
    const unsubscribes = [
      subscribeToConversationRequests(() => takeRequests()),
      subscribeToComposerDraftRequests(() => takeRequests()),
    ];
    return () => {
      for (const unsubscribe of unsubscribes) unsubscribe();
    };
  }, []);

  // When the other side has cleared the gym's open conversation, it is kept until the new one has arrived: only the old
  // one tells who writes for the gym.
  const [gym, setGym] = useState<Conversation | null>(null);
  const single = threads.length === 1 && !chosen.reader && !isCoachComing ? threads[0] : undefined;
  // Not if another conversation was requested: an answer to the coach must not go to the gym, nor the other way round.
  const only = chosen.id ? undefined : single;
  const open =
    threads.find(({ id }) => id === chosen.id) ??
    threads.find((thread) => readerOf(thread) === chosen.reader) ??
    (gym && readerOf(gym) === chosen.reader ? gym : only);
  const openGym = open?.companyId ? open : null;
  if (openGym !== gym) setGym(openGym);
  // The requested conversation may have been cleared since. If the coach's is just being created again, it was that
  // one.
  const isCoachThread = chosen.id !== null && isCoachComing && threads.length === 0;
  const reader = open ? readerOf(open) : (chosen.reader ?? (isCoachThread ? coachReader : null));
  // The id is kept, because the requested conversation may be too new for the list: it opens as soon as it is there.
  if (reader !== chosen.reader) setChosen({ id: chosen.id, reader });

  return {
    open,
    isRequestPending,
    /** A conversation was requested, but it isn't known yet whose it is. */
    isUnknown: chosen.id !== null && !reader,
    /** The coach's thread is open, even if its conversation is missing. */
    isCoachOpen: reader === coachReader || threads.length === 0,
    choose: (id: string) => setChosen({ id, reader: null }),
    /** Keeps the coach's thread open for a client who starts writing there before the conversations are loaded. */
    stayWithCoach: () => setChosen({ id: null, reader: coachReader }),
    close: () => setChosen(NONE),
  };
}
