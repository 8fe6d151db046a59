import { hashKey, type QueryClient, type QueryKey } from "@tanstack/react-query";
import { failureStatus, isBrowserOffline, isGenuineNetworkError } from "@/data/device/failure-kinds";
import { serially } from "@/data/serially";
import { withTimeout } from "@/data/server/exchange";
import { parseTimestamp } from "@/domain/dates";
import { asArray, idIn } from "@/domain/replies";
import { now } from "@/platform/clock";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { isWhatWasSent } from "./what-was-sent";

// Deduplicates retries of a create. If the response gets lost, the app can't know whether the record was created.
// Without this file, tapping "Save" again could create it twice: a client would get two bills.
//
// So `createOnce` notes which records exist before it sends a new one. After a lost response it fetches their list: a
// matching record that is new there counts as the response. If the list can't be fetched either, saving fails, and the
// next attempt begins with the list. The same happens after a 409: browsers retry an interrupted request by themselves,
// and the server then finds the name taken by its own new record.
//
// So a second, equal record is created only if
// - the first save got its response,
// - another form sends it, or, without `form`, ten minutes have passed since the lost try, or
// - the lost request reaches the server after the list has been fetched.
//
// Lost tries are kept in memory only. The offline queue deduplicates its entries by itself
// (`sync/changes/record-ids.ts`).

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
  /** The server rejects duplicates: after a 409 an equal record is the response, even if another form has sent it. */
  isUnique?: boolean;
  /**
   * A match may be an older record of somebody else, like an account with the same address. Without proof that it is
   * new, it doesn't count as the response, and nothing is written to it.
   */
  needsProof?: boolean;
  /**
   * Identifies the open form, if two forms may send equal records: any object that the form keeps while it is open,
   * like `useState(() => ({}))`. A retry then finds only its own form's record, even after corrections.
   */
  form?: object;
  /** Updates the record with the fields edited since the try that created it; cleared ones are null. */
  change?: (id: string, changes: object, input: Input) => Promise<unknown>;
}

/** A request to create a record whose response got lost. */
interface LostTry {
  form?: object;
  /** All inputs sent without a response. The record may hold any of them. */
  inputs: unknown[];
  /** The ids listed before the try. If unknown, the record's `createdAt` tells whether it is older. */
  knownIds?: ReadonlySet<string>;
  /** When it was sent. */
  at: number;
}

/** Tolerated clock skew between phone and server. */
const CLOCKS_MS = 60_000;

/** Whether a record is older than a try. */
const existedBefore = (
  { id = "", createdAt }: Stored,
  { knownIds, at }: LostTry,
  needsProof: boolean,
): boolean => {
  if (knownIds) return knownIds.has(id);
  const created = parseTimestamp(createdAt)?.getTime();
  if (created === undefined) return needsProof;
  // A date in the future shows that the phone's clock is slow. Then older records look new, so it proves nothing.
  return created < at - CLOCKS_MS || (needsProof && created > now() + CLOCKS_MS);
};

/** Up to this age, a cached list is used to tell what existed before. An older one is fetched again. */
const FRESH_MS = 60_000;
/** Timeout for the list before a first try, so that a slow one doesn't hold up saving. A retry has to wait for it. */
const LONGEST_WAIT_MS = 1000;
/** After this time, an equal record is a new one and not a retry, unless the same `form` sends it. */
const SAME_SITTING_MS = 10 * 60_000;

const lostTriesByClient = new WeakMap<QueryClient, Map<string, LostTry[]>>();

/**
 * Ids of records that already belong to a save. None is the response to another one, so saving the same again on
 * purpose creates a second record.
 */
const claimedIdsByClient = new WeakMap<QueryClient, Set<string>>();

/** The lost tries on a list, without the expired ones. Those of `form` don't expire. */
function lostTries(client: QueryClient, list: string, form?: object): LostTry[] {
  const byList = lostTriesByClient.get(client) ?? new Map<string, LostTry[]>();
  lostTriesByClient.set(client, byList);
  const recent = (byList.get(list) ?? []).filter(
    (lost) => (form && lost.form === form) || now() - lost.at < SAME_SITTING_MS,
  );
  byList.set(list, recent);
  return recent;
}

const removeFrom = <Item>(items: Item[], item: Item): void => void items.splice(items.indexOf(item), 1);

const idsIn = (records: readonly Stored[]) => new Set(records.flatMap(({ id }) => id ?? []));

const fieldsChangedSince = (sent: readonly unknown[], input: object): [string, unknown][] =>
  Object.entries(input)
    .filter(([field, value]) => !sent.every((one) => isWhatWasSent(one as object, { [field]: value })))
    .map(([field, value]) => [field, value ?? null]);

/** The result of a job; undefined if it fails or is too slow. */
const inTimeOrUndefined = <Result>(job: Promise<Result>): Promise<Result | undefined> =>
  withTimeout(LONGEST_WAIT_MS, job).catch(() => undefined);

/**
 * Creates a record by `send`, and makes retries idempotent: if a lost try has already created it, returns that record
 * and sends nothing.
 */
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
  const claimedIds = claimedIdsByClient.get(client) ?? new Set<string>();
  claimedIdsByClient.set(client, claimedIds);
  const findCreatedBy = (found: readonly Stored[], lost: LostTry) =>
    found.find(
      (record) =>
        record.id &&
        !claimedIds.has(record.id) &&
        !existedBefore(record, lost, needsProof) &&
        lost.inputs.some((sent) => isSame(record, sent)),
    );

  const fetchRecords = async () => recordsOf(await read());
  const cachedListAt = (at: QueryKey, isWhole: (reply: never) => boolean = () => true) => {
    const query = client.getQueryCache().find({ queryKey: at, exact: true });
    const reply = query && changesOn(client).baseOf(query);
    return reply === undefined || !isWhole(reply as never)
      ? null
      : { listed: recordsOf(reply), isOld: query?.isStaleByTime(FRESH_MS) };
  };
  const findCachedList = () => {
    const cached = cachedListAt(queryKey);
    return shown && (!cached || cached.isOld)
      ? (cachedListAt(shown.queryKey, shown.isWhole) ?? cached)
      : cached;
  };

  // A mutex: the response of the previous try may just be getting lost.
  return serially(`new in ${key}`, async () => {
    const tries = lostTries(client, key, form);
    const hasLostTries = tries.length > 0;
    const isOfThisForm = (lost: LostTry) => lost.form === form;
    /** Returns the record of a lost try as the response, after updating it to the latest input. */
    const adopt = async (created: Stored, lost: LostTry): Promise<Answer> => {
      const changes = change ? fieldsChangedSince(lost.inputs, input as object) : [];
      // The response to this update may get lost as well.
      lost.inputs.push(input);
      if (changes.length > 0) await change?.(created.id ?? "", Object.fromEntries(changes), input);
      removeFrom(tries, lost);
      claimedIds.add(created.id ?? "");
      return created as Answer;
    };

    const cached = findCachedList();
    const listBefore =
      cached && !cached.isOld && !hasLostTries ? Promise.resolve(cached.listed) : fetchRecords();
    // After a lost response this throws if the list can't be fetched: sending without it might create a duplicate.
    const recordsBefore = await (hasLostTries ? listBefore : inTimeOrUndefined(listBefore));
    // Race: an earlier try that isn't in the list may still arrive. If this one gets lost, too, its record is
    // recognised by either input.
    const earlierTry =
      change &&
      tries.find((lost) => isOfThisForm(lost) && (form || lost.inputs.some((sent) => isSame(sent, input))));
    for (const lost of [...tries]) {
      const created = findCreatedBy(recordsBefore ?? [], lost);
      if (created && isOfThisForm(lost)) {
        if (form || isSame(created, input)) return adopt(created, lost);
        // The lost try has created another record than this save would. It's kept for its own retry.
        continue;
      }
      // Another form's record is never the response to a save of this form.
      if (created) claimedIds.add(created.id ?? "");
      // No record is left to be found for this try: if it is retried, it is sent again.
      removeFrom(tries, lost);
    }

    const at = now();
    // Sent offline, a request can't arrive: where proof is needed, a match found later was created by others.
    const canArrive = !needsProof || !isBrowserOffline();
    try {
      const answer = await send();
      claimedIds.add(idIn(answer) ?? "");
      await client.invalidateQueries({ queryKey, exact: true, refetchType: "none" });
      return answer;
    } catch (error) {
      const isTaken = failureStatus(error) === 409;
      if (!isTaken && !(canArrive && isGenuineNetworkError(error))) throw error;
      // A stale cached list can't tell whether the name was taken before this try; one that came after the timeout can.
      const late = needsProof ? await listBefore.catch(() => undefined) : undefined;
      const known = recordsBefore ?? late ?? (isTaken || needsProof ? undefined : cached?.listed);
      const inputs = [...(earlierTry?.inputs ?? []), input];
      const lost: LostTry = { form, inputs, knownIds: known && idsIn(known), at };
      tries.push(lost);
      const after = await fetchRecords().catch((failure) => {
        // `lost` stays in `tries`, so the next attempt begins with the list.
        if (!isTaken) throw error;
        if (!needsProof) throw failure;
        // "Address taken" is a valid error without the list, too.
        removeFrom(tries, lost);
        throw error;
      });
      const created = findCreatedBy(after, lost);
      if (created) return adopt(created, lost);
      if (isTaken) removeFrom(tries, lost);
      const duplicate = isTaken && isUnique && after.find((record) => isSame(record, input));
      if (duplicate) return duplicate as Answer;
      throw error;
    }
  });
}
