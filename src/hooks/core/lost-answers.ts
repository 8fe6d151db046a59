import { hashKey, type QueryClient, type QueryKey } from "@tanstack/react-query";
import { failureStatus, isBrowserOffline, isGenuineNetworkError } from "@/data/device/failure-kinds";
import { waitAtMost } from "@/data/server/exchange";
import { readMoment } from "@/domain/dates";
import { asArray, idIn } from "@/domain/replies";
import { now } from "@/platform/clock";
import { serially } from "@/platform/serially";
import { changesOn } from "./changes";
import { isWhatWasSent } from "./what-was-sent";

// A new record that is sent twice stands on the server twice. So when no answer comes, its list is read, at the latest
// before the next try, and a record that fits and wasn't there before is the answer. The same holds after a 409: a
// browser sends a request that was cut off once more by itself, and the server then finds the name taken by its own new
// record.

interface Stored {
  id?: string;
  createdAt?: unknown;
}

/** For new records: how to find one whose answer got lost. */
export interface Recognise<Input> {
  /** The list that the record joins, under the key of the screen that shows it; a search by name where it is long. */
  list: (input: Input) => {
    queryKey: QueryKey;
    /** What joins it, where different things do: their tries have nothing in common. */
    kind?: string;
    read: () => Promise<unknown>;
    /** The records in a reply that isn't simply a list. */
    records?: (reply: never) => readonly Stored[];
    /** Another key where the same list may have been read, and whether a reply there is all of it. */
    shown?: { queryKey: QueryKey; isWhole: (reply: never) => boolean };
  };
  /** Whether a record is what was sent. */
  same: (record: never, input: Input) => boolean;
  /** The server takes no second one that is the same: where one is there already, another form has sent it. */
  isUnique?: boolean;
  /** Whoever is found may have been there before: without proof that they are new, nothing is written to them. */
  needsProof?: boolean;
  /** The form that sends it, where two may look alike. What it has made is its own, whatever was corrected; no other's is. */
  form?: object;
  /** Writes to the record what was typed anew since the try that has made it; what was emptied is null. */
  change?: (id: string, changes: object, input: Input) => Promise<unknown>;
}

interface LostTry {
  form?: object;
  /** All that was sent without an answer. The record may hold any of it. */
  inputs: unknown[];
  /** What the list held before. Where nobody knew, the server's date of a record tells whether it is older. */
  knownIds?: ReadonlySet<string>;
  /** When it went out. */
  at: number;
}

/** So far the clocks of phone and server may differ. */
const CLOCKS_MS = 60_000;

const wasThere = (
  { id = "", createdAt }: Stored,
  { knownIds, at }: LostTry,
  needsProof: boolean,
): boolean => {
  if (knownIds) return knownIds.has(id);
  const made = readMoment(createdAt)?.getTime();
  if (made === undefined) return needsProof;
  // By a clock that is slow, whoever came in the last hours would be new.
  return made < at - CLOCKS_MS || (needsProof && made > now() + CLOCKS_MS);
};

/** As it was read so long ago, a list still tells what was there before. */
const FRESH_MS = 60_000;
/** Whoever saves doesn't wait any longer for a slow list. */
const LONGEST_WAIT_MS = 1000;
/** Whoever makes the same again later means another one. */
const SAME_SITTING_MS = 10 * 60_000;

const triesOn = new WeakMap<QueryClient, Map<string, LostTry[]>>();

/** The records that were an answer already. Whoever saves the same once more wants another one. */
const givenOn = new WeakMap<QueryClient, Set<string>>();

/** The tries on a list that nobody has answered. A form may stay open for as long as somebody likes. */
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
  waitAtMost(LONGEST_WAIT_MS, job).catch(() => undefined);

/** Sends a new record. One that an earlier try has made already is the answer, and nothing is sent. */
export async function makeOnce<Input, Answer>(
  client: QueryClient,
  { list, same, isUnique, needsProof = false, form, change }: Recognise<Input>,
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
    const reply = query && changesOn(client).beneath(query);
    return reply === undefined || !isWhole(reply as never)
      ? null
      : { listed: recordsOf(reply), isOld: query?.isStaleByTime(FRESH_MS) };
  };
  const copyAtHand = () => {
    const copy = copyAt(queryKey);
    return shown && (!copy || copy.isOld) ? (copyAt(shown.queryKey, shown.isWhole) ?? copy) : copy;
  };

  // A try waits for the one before it, whose answer may be getting lost just now.
  return serially(`new in ${key}`, async () => {
    const tries = lostTries(client, key, form);
    const hasLost = tries.length > 0;
    const isOurs = (lost: LostTry) => lost.form === form;
    /** The record is the answer as soon as it holds what was typed last. */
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
    // Only the list itself tells whether an earlier try has arrived. Without it there might be two.
    const listed = await (hasLost ? justBefore : unlessLate(justBefore));
    // The earlier try may also arrive just now, and make the record with what was typed then.
    const former =
      change &&
      tries.find((lost) => isOurs(lost) && (form || lost.inputs.some((sent) => isSame(sent, input))));
    for (const lost of [...tries]) {
      const made = madeBy(listed ?? [], lost);
      if (made && isOurs(lost) && (form || isSame(made, input))) return take(made, lost);
      // What never arrived is forgotten; what did may be asked for again after something else. Another form's has no part
      // in this.
      if (made && !isOurs(lost)) given.add(made.id ?? "");
      if (!made || !isOurs(lost)) without(tries, lost);
    }

    const at = now();
    // Without a connection nothing arrives: whoever stands in the list later was made by others.
    const canArrive = !needsProof || !isBrowserOffline();
    try {
      const answer = await send();
      given.add(idIn(answer) ?? "");
      await client.invalidateQueries({ queryKey, exact: true, refetchType: "none" });
      return answer;
    } catch (error) {
      const isTaken = failureStatus(error) === 409;
      if (!isTaken && !(canArrive && isGenuineNetworkError(error))) throw error;
      // An older copy can't tell whether the name was taken before this try. A list that came too late to wait for can.
      const late = needsProof ? await justBefore.catch(() => undefined) : undefined;
      const known = listed ?? late ?? (isTaken || needsProof ? undefined : copy?.listed);
      const inputs = [...(former?.inputs ?? []), input];
      const lost: LostTry = { form, inputs, knownIds: known && idsIn(known), at };
      tries.push(lost);
      const after = await readNow().catch((failure) => {
        if (!isTaken) throw error;
        if (!needsProof) throw failure;
        // That an address is taken holds without the list, too.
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
