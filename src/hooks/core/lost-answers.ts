import { hashKey, type QueryClient, type QueryKey } from "@tanstack/react-query";
import { isGenuineNetworkError } from "@/data/device/failure-kinds";
import { asArray } from "@/domain/replies";
import { now } from "@/platform/clock";
import { serially } from "@/platform/serially";
import { changesOn } from "./changes";

// The server takes a new record twice. So the ids in its list are noted before it goes, and when no answer comes, a
// record that fits and wasn't there is the answer.

interface Stored {
  id?: string;
}

/** For new records: how to find one whose answer got lost. */
export interface Recognise<Input> {
  /** The list that the record joins, under the key of the screen that shows it; a search by name where it is long. */
  list: (input: Input) => {
    queryKey: QueryKey;
    read: () => Promise<unknown>;
    /** The records in a reply that isn't simply a list. */
    records?: (reply: never) => readonly Stored[];
  };
  /** Whether a record is what was sent. */
  same: (record: never, input: Input) => boolean;
}

interface LostTry {
  input: unknown;
  knownIds: ReadonlySet<string>;
  at: number;
}

/** As it was read so long ago, a list still tells what was there before. */
const FRESH_MS = 60_000;
/** Whoever makes the same again later means another one. */
const SAME_SITTING_MS = 10 * 60_000;

const triesOn = new WeakMap<QueryClient, Map<string, LostTry[]>>();

/** The tries on a list that nobody has answered. */
function lostTries(client: QueryClient, list: string): LostTry[] {
  const byList = triesOn.get(client) ?? new Map<string, LostTry[]>();
  triesOn.set(client, byList);
  const recent = (byList.get(list) ?? []).filter(({ at }) => now() - at < SAME_SITTING_MS);
  byList.set(list, recent);
  return recent;
}

const without = <Item>(items: Item[], item: Item): void => void items.splice(items.indexOf(item), 1);

/** Sends a new record. One that an earlier try has made already is the answer, and nothing is sent. */
export async function makeOnce<Input, Answer>(
  client: QueryClient,
  { list, same }: Recognise<Input>,
  input: Input,
  send: () => Promise<Answer>,
): Promise<Answer> {
  const { queryKey, read, records = asArray } = list(input);
  const key = hashKey(queryKey);
  const recordsOf = records as (reply: unknown) => readonly Stored[];
  const isSame = same as (record: Stored, sent: unknown) => boolean;
  const madeBy = (found: readonly Stored[], lost: LostTry) =>
    found.find((record) => record.id && !lost.knownIds.has(record.id) && isSame(record, lost.input));

  const recordsBefore = async (): Promise<readonly Stored[]> => {
    const query = client.getQueryCache().find({ queryKey, exact: true });
    const isKnown = query && !query.isStaleByTime(FRESH_MS);
    return recordsOf(isKnown ? changesOn(client).beneath(query) : await read());
  };

  // A try waits for the one before it, whose answer may be getting lost just now.
  return serially(`new in ${key}`, async () => {
    const tries = lostTries(client, key);
    const before = tries.length > 0 ? recordsOf(await read()) : await recordsBefore();
    for (const lost of [...tries]) {
      const made = madeBy(before, lost);
      // What never arrived is forgotten; what did may be asked for again after something else.
      if (!made || isSame(made, input)) without(tries, lost);
      if (made && isSame(made, input)) return made as Answer;
    }

    const knownIds = new Set(before.flatMap(({ id }) => id ?? []));
    try {
      const answer = await send();
      await client.invalidateQueries({ queryKey, exact: true, refetchType: "none" });
      return answer;
    } catch (error) {
      if (!isGenuineNetworkError(error)) throw error;
      const lost: LostTry = { input, knownIds, at: now() };
      const made = await read().then(
        (reply) => madeBy(recordsOf(reply), lost),
        () => undefined,
      );
      if (made) return made as Answer;
      tries.push(lost);
      throw error;
    }
  });
}
