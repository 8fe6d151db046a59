import { useLocalSearchParams } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";
import {
  subscribeToComposerDraftRequests,
  subscribeToConversationRequests,
  takeRequestedComposerDraft,
  takeRequestedConversation,
} from "@/data/device/conversation-requests";
import { changeDraft } from "@/data/device/written-messages";
import { type Conversation, readerOf } from "@/domain/messages/records";
import { withRequested } from "@/domain/messages/written";

interface Chosen {
  /** The conversation that was asked for, … */
  id: string | null;
  /** … and for whom one writes there: a cleared one comes back under another id. */
  reader: string | null;
}

const NONE: Chosen = { id: null, reader: null };

interface OpenThread {
  me: string;
  threads: readonly Conversation[];
  coachReader: string;
  /** The coach's conversation is about to come: no other takes its place. */
  isCoachComing: boolean;
  /** Ends when the conversations have been read once more, or couldn't be. */
  readAnew: () => Promise<unknown>;
}

/** Which conversation is open, and what other screens ask for. */
export function useOpenThread({ me, threads, coachReader, isCoachComing, readAnew }: OpenThread) {
  const { id: named } = useLocalSearchParams();
  const [chosen, setChosen] = useState<Chosen>(() => ({
    id: takeRequestedConversation() ?? (typeof named === "string" ? named : null),
    reader: null,
  }));
  // What was read before may lack the conversation that was asked for.
  const [isAwaited, setIsAwaited] = useState(chosen.id !== null);
  const awaitAsked = async () => {
    setIsAwaited(true);
    await readAnew();
    setIsAwaited(false);
  };

  const takeRequests = useEffectEvent(() => {
    const id = takeRequestedConversation();
    if (id) setChosen({ id, reader: null });
    if (id || isAwaited) void awaitAsked();
    const text = takeRequestedComposerDraft();
    if (!text) return;
    changeDraft(me, coachReader, (draft) => withRequested(draft, text));
    setChosen({ id: null, reader: coachReader });
  });
  useEffect(() => {
    takeRequests();
    const ends = [
      subscribeToConversationRequests(() => takeRequests()),
      subscribeToComposerDraftRequests(() => takeRequests()),
    ];
    return () => {
      for (const end of ends) end();
    };
  }, []);

  // The gym's conversation that is open stays when the other side has cleared it, until the new one has come: it alone
  // tells who writes for the gym.
  const [gym, setGym] = useState<Conversation | null>(null);
  const single = threads.length === 1 && !chosen.reader && !isCoachComing ? threads[0] : undefined;
  // Whoever answers a message of their coach doesn't mean the gym, nor the other way round.
  const only = chosen.id ? undefined : single;
  const open =
    threads.find(({ id }) => id === chosen.id) ??
    threads.find((thread) => readerOf(thread) === chosen.reader) ??
    (gym && readerOf(gym) === chosen.reader ? gym : only);
  const openGym = open?.companyId ? open : null;
  if (openGym !== gym) setGym(openGym);
  // The one that was asked for may have been cleared since: where the coach's is just being begun anew, it was that one.
  const isCoachs = chosen.id !== null && isCoachComing && threads.length === 0;
  const reader = open ? readerOf(open) : (chosen.reader ?? (isCoachs ? coachReader : null));
  // The conversation that was asked for may be too new for the list: it opens as soon as it is there.
  if (reader !== chosen.reader) setChosen({ id: chosen.id, reader });

  return {
    open,
    isAwaited,
    /** One conversation was asked for, and nobody knows yet whose it is. */
    isUnknown: chosen.id !== null && !reader,
    /** The coach's place is open, though their conversation may be missing. */
    isCoachOpen: reader === coachReader || threads.length === 0,
    choose: (id: string) => setChosen({ id, reader: null }),
    /** Whoever writes to the coach before the conversations are there stays with them. */
    stayWithCoach: () => setChosen({ id: null, reader: coachReader }),
    close: () => setChosen(NONE),
  };
}
