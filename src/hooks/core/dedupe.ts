import { hashKey, type QueryClient, type QueryKey } from "@tanstack/react-query";
import { failureStatus, isBrowserOffline, isGenuineNetworkError } from "@/data/device/failure-kinds";
import { withTimeout } from "@/data/server/exchange";
import { parseTimestamp } from "@/domain/dates";
import { asArray, idIn } from "@/domain/replies";
import { now } from "@/platform/clock";
import { serially } from "@/platform/serially";
import { changesOn } from "./changes";
import { isWhatWasSent } from "./what-was-sent";

// Makes creating a record idempotent. After a lost response its list is fetched, at the latest before the retry, and a
// matching record that wasn't there before counts as the response. The same after a 409: browsers retry an interrupted
// request by themselves, and the server then finds the name taken by its own new record.

interface Stored {
  id?: string;
  createdAt?: unknown;
}

/** How to find a new record whose response got lost. */
export interface Dedupe<Input> {
  /** The list that the record joins, under the key of the screen that shows it; a search by name where it is long. */
  list: (input: Input) => {
    queryKey: QueryKey;
    /** Tells apart different kinds of records in one list: their tries have nothing in common. */
    kind?: string;
    read: () => Promise<unknown>;
    /** The records in a reply that isn't simply a list. */
    records?: (reply: never) => readonly Stored[];
    /** Another query key that may hold the same list, and whether a reply there is complete. */
    shown?: { queryKey: QueryKey; isWhole: (reply: never) => boolean };
  };
  /** Whether a record is what was sent. */
  same: (record: never, input: Input) => boolean;
  /** The server rejects duplicates: after a 409 an equal record, sent by another form, is the response. */
  isUnique?: boolean;
  /** The match may have existed before: without proof that it is new, nothing is written to it. */
  needsProof?: boolean;
  /**
   * The form that sends it, if two may send equal records. A retry finds only its own form's record, even after
   * corrections.
   */
  form?: object;
  /** Updates the record with the fields edited since the try that created it; cleared ones are null. */
  change?: (id: string, changes: object, input: Input) => Promise<unknown>;
}

interface LostTry {
  form?: object;
  /** All inputs sent without a response. The record may hold any of them. */
  inputs: unknown[];
  /** The ids listed before the try. If unknown, the record's `createdAt` tells whether it is older. */
  knownIds?: ReadonlySet<string>;
  /** When it went out. */
  at: number;
}

/** Tolerated clock skew between phone and server. */
const CLOCKS_MS = 60_000;

const wasThere = (
  { id = "", createdAt }: Stored,
  { knownIds, at }: LostTry,
  needsProof: boolean,
): boolean => {
  if (knownIds) return knownIds.has(id);
  const made = parseTimestamp(createdAt)?.getTime();
  if (made === undefined) return needsProof;
  // With a slow phone clock, records of the last hours would look new.
  return made < at - CLOCKS_MS || (needsProof && made > now() + CLOCKS_MS);
};

/** Up to this age, a cached list still tells what existed before. */
const FRESH_MS = 60_000;
/** Timeout for a slow list, so that it doesn't hold up saving. */
const LONGEST_WAIT_MS = 1000;
/** After this time, an equal record is a new one and not a retry. */
const SAME_SITTING_MS = 10 * 60_000;

const triesOn = new WeakMap<QueryClient, Map<string, LostTry[]>>();

/** Ids of records already returned as a response: saving the same again creates another one. */
const givenOn = new WeakMap<QueryClient, Set<string>>();

/** The unanswered tries on a list. Those of an open form don't expire. */
function lostTries(client: QueryClient, list: string, form?: object): LostTry[] {
  const byList = triesOn.get(client) ?? new Map<string, LostTry[]>();
  triesOn.set(client, byList);
  const recent = (byList.get(list) ?? []).filter(
    (lost) => (form && lost.form === form) || now() - lost.at < SAME_SITTING_MS,
  );
  byList.set(list, recent);
  return recent;
}

const without = <Item>(items: Item[], item: Item): void => void items.splice(items.indexOf(item), 1);

const idsIn = (records: readonly Stored[]) => new Set(records.flatMap(({ id }) => id ?? []));

const changesSince = (sent: readonly unknown[], input: object): [string, unknown][] =>
  Object.entries(input)
    .filter(([field, value]) => !sent.every((one) => isWhatWasSent(one as object, { [field]: value })))
    .map(([field, value]) => [field, value ?? null]);

const unlessLate = <Result>(job: Promise<Result>): Promise<Result | undefined> =>
  withTimeout(LONGEST_WAIT_MS, job).catch(() => undefined);

/** Idempotent create: if an earlier try has created the record, returns it and sends nothing. */
export async function createOnce<Input, Answer>(
  client: QueryClient,
  { list, same, isUnique, needsProof = false, form, change }: Dedupe<Input>,
  input: Input,
  send: () => Promise<Answer>,
): Promise<Answer> {
  const { queryKey, kind, read, records = asArray, shown } = list(input);
  const key = hashKey([queryKey, kind]);
  const recordsOf = records as (reply: unknown) => readonly Stored[];
  const isSame = same as (record: unknown, sent: unknown) => boolean;
  const given = givenOn.get(client) ?? new Set<string>();
  givenOn.set(client, given);
  const madeBy = (found: readonly Stored[], lost: LostTry) =>
    found.find(
      (record) =>
        record.id &&
        !given.has(record.id) &&
        !wasThere(record, lost, needsProof) &&
        lost.inputs.some((sent) => isSame(record, sent)),
    );

  const readNow = async () => recordsOf(await read());
  const copyAt = (at: QueryKey, isWhole: (reply: never) => boolean = () => true) => {
    const query = client.getQueryCache().find({ queryKey: at, exact: true });
    const reply = query && changesOn(client).baseOf(query);
    return reply === undefined || !isWhole(reply as never)
      ? null
      : { listed: recordsOf(reply), isOld: query?.isStaleByTime(FRESH_MS) };
  };
  const copyAtHand = () => {
    const copy = copyAt(queryKey);
    return shown && (!copy || copy.isOld) ? (copyAt(shown.queryKey, shown.isWhole) ?? copy) : copy;
  };

  // One try at a time: the previous one may just be losing its response.
  return serially(`new in ${key}`, async () => {
    const tries = lostTries(client, key, form);
    const hasLost = tries.length > 0;
    const isOurs = (lost: LostTry) => lost.form === form;
    /** Returns the record once it holds the latest input. */
    const take = async (made: Stored, lost: LostTry): Promise<Answer> => {
      const changes = change ? changesSince(lost.inputs, input as object) : [];
      // The answer to this may get lost as well.
      lost.inputs.push(input);
      if (changes.length > 0) await change?.(made.id ?? "", Object.fromEntries(changes), input);
      without(tries, lost);
      given.add(made.id ?? "");
      return made as Answer;
    };

    const copy = copyAtHand();
    const justBefore = copy && !copy.isOld && !hasLost ? Promise.resolve(copy.listed) : readNow();
    // After a lost response the list is required: without it there might be a duplicate.
    const listed = await (hasLost ? justBefore : unlessLate(justBefore));
    // Race: the earlier try may arrive just now, and create the record from its older input.
    const former =
      change &&
      tries.find((lost) => isOurs(lost) && (form || lost.inputs.some((sent) => isSame(sent, input))));
    for (const lost of [...tries]) {
      const made = madeBy(listed ?? [], lost);
      if (made && isOurs(lost) && (form || isSame(made, input))) return take(made, lost);
      // Forgets tries that never arrived, and those of other forms. One that did arrive may still be retried later.
      if (made && !isOurs(lost)) given.add(made.id ?? "");
      if (!made || !isOurs(lost)) without(tries, lost);
    }

    const at = now();
    // Offline nothing arrives: a match found later was created by others.
    const canArrive = !needsProof || !isBrowserOffline();
    try {
      const answer = await send();
      given.add(idIn(answer) ?? "");
      await client.invalidateQueries({ queryKey, exact: true, refetchType: "none" });
      return answer;
    } catch (error) {
      const isTaken = failureStatus(error) === 409;
      if (!isTaken && !(canArrive && isGenuineNetworkError(error))) throw error;
      // A stale copy can't tell whether the name was taken before this try; a list that came after the timeout can.
      const late = needsProof ? await justBefore.catch(() => undefined) : undefined;
      const known = listed ?? late ?? (isTaken || needsProof ? undefined : copy?.listed);
      const inputs = [...(former?.inputs ?? []), input];
      const lost: LostTry = { form, inputs, knownIds: known && idsIn(known), at };
      tries.push(lost);
      const after = await readNow().catch((failure) => {
        if (!isTaken) throw error;
        if (!needsProof) throw failure;
        // "Address taken" is a valid error without the list, too.
        without(tries, lost);
        throw error;
      });
      const made = madeBy(after, lost);
      if (made) return take(made, lost);
      if (isTaken) without(tries, lost);
      const itself = isTaken && isUnique && after.find((record) => isSame(record, input));
      if (itself) return itself as Answer;
      throw error;
    }
  });
}
